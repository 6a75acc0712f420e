import { Component, memo, type ReactNode } from 'react';
import { Image } from 'react-native';
import { SvgAst } from 'react-native-svg';

import type { Drawing } from './drawing';

const WHOLE = { width: '100%', height: '100%' } as const;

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
    if (this.state.failed) return fallback;
    if (typeof drawing === 'string') return <Image source={{ uri: drawing }} resizeMode="contain" style={WHOLE} />;
    return <SvgAst ast={drawing} override={WHOLE} />;
  }
}

/** A drawing that fills its box. */
export const SvgDrawing = memo(function SvgDrawing(props: Props) {
  return <Drawn {...props} />;
});
