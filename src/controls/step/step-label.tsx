import { Text } from 'react-native';

import { EndText } from '@/platform/end-text';

import { STEP_TEXT_SCALE, stepLine } from './step-line';
import { useStepStyles } from './step-styles';

interface StepLabelProps {
  text: string;
  open?: boolean;
  /** A text that is too long loses its start, as paths should. */
  keepEnd?: boolean;
  strong?: boolean;
}

/** The one line of words of a step. */
export function StepLabel({ text, open = false, keepEnd = false, strong = false }: StepLabelProps) {
  const styles = useStepStyles();
  const style = [styles.label, strong && styles.labelStrong, open && styles.labelOpen, stepLine.words];
  if (keepEnd) {
    return (
      <EndText maxFontSizeMultiplier={STEP_TEXT_SCALE} style={style}>
        {text}
      </EndText>
    );
  }
  return (
    <Text {...stepLine.piece} maxFontSizeMultiplier={STEP_TEXT_SCALE} style={style}>
      {text}
    </Text>
  );
}
