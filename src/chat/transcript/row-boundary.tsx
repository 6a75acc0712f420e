import { Component, type ReactNode } from 'react';
import { Text } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import { SMALL_WORDS_SCALE } from '@/reply/bubble';

const NOT_SHOWN = 'This message couldn’t be shown.';

interface Props {
  /** The message changes no more. A half-written one that failed is tried again when it is whole. */
  settled?: boolean;
  children: ReactNode;
}

/** Keeps a row that can't be drawn from taking the transcript with it. */
export class RowBoundary extends Component<Props, { failed: boolean }> {
  state = { failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  componentDidCatch(error: unknown) {
    console.error("A message couldn't be drawn.", error);
  }

  componentDidUpdate(before: Props) {
    if (this.state.failed && this.props.settled && !before.settled) this.setState({ failed: false });
  }

  render() {
    return this.state.failed ? <FailedRow /> : this.props.children;
  }
}

function FailedRow() {
  const styles = useStyles();
  useAnnounced(NOT_SHOWN);
  return (
    <Text maxFontSizeMultiplier={SMALL_WORDS_SCALE} style={styles.words}>
      {NOT_SHOWN}
    </Text>
  );
}

const useStyles = createThemedStyles((colors) => ({
  words: { ...typography.footnote, color: colors.foregroundMuted },
}));
