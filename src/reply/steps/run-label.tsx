/*
 * Chooses how the label of a run is drawn: rolling for a run seen at work, plain for told runs and
 * reduced motion, and swapping for the rest.
 */
import { View } from 'react-native';

import { STEP_TEXT_SCALE, stepLine } from '@/controls/step/step-line';
import { StepLabel } from '@/controls/step/step-label';
import { useStepStyles } from '@/controls/step/step-styles';
import { SwapText } from '@/controls/swap-text';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { RollText } from './roll-text';

interface RunLabelProps {
  label: string;
  live: boolean;
  /** The run was seen at work, so its words roll. */
  rolls: boolean;
  /** What the label of a told run is about. */
  code?: 'command' | 'file' | 'step';
  open?: boolean;
}

/** The words of a run of steps. */
export function RunLabel({ label, live, rolls, code, open = false }: RunLabelProps) {
  const styles = useStepStyles();
  const isReduced = useReducedMotion();
  // A settled file label gives up its start instead of its end when room is short.
  const keepEnd = code === 'file' && !live;

  // A live label takes this way even with reduced motion, as RollText then leaves out the rolling
  // itself. The tone changes when the run settles, so the whole label rolls once more even if its
  // words stay.
  if (rolls && (live || !isReduced)) {
    return (
      <RollText
        text={label}
        tone={live ? 'live' : 'settled'}
        shimmer={live}
        keepEnd={keepEnd}
        maxFontSizeMultiplier={STEP_TEXT_SCALE}
        style={[styles.label, (open || live) && styles.labelOpen]}
      />
    );
  }
  if (rolls || code || isReduced) return <StepLabel text={label} open={open} keepEnd={keepEnd} />;
  return (
    <View style={stepLine.words}>
      <SwapText text={label} maxFontSizeMultiplier={STEP_TEXT_SCALE} style={[styles.label, open && styles.labelOpen]} />
    </View>
  );
}
