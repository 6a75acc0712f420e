import { Component, memo, type ReactNode } from 'react';
import { SvgAst } from 'react-native-svg';

import type { Drawing } from './drawing';

const WHOLE = { width: '100%', height: '100%' };

interface Props {
  drawing: Drawing;
  /** Shown when the drawing can be read but not drawn. */
  fallback?: ReactNode;
}

interface State {
  drawing?: Drawing;
  failed: boolean;
}

class Drawn extends Component<Props, State> {
  state: State = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });
  /** Another drawing gets another try. */
  static getDerivedStateFromProps = ({ drawing }: Props, state: State) =>
    drawing === state.drawing ? null : { drawing, failed: false };

  render() {
    const { drawing, fallback = null } = this.props;
    return this.state.failed ? fallback : <SvgAst ast={drawing} override={WHOLE} />;
  }
}

/** A drawing that fills its box. */
export const SvgDrawing = memo(function SvgDrawing(props: Props) {
  return <Drawn {...props} />;
});
