/*
 * Gathers billing, boost and clock into one view of the limits and opens a strip of fitting height
 * while that view isn't null. The view drives the height directly, while a lingering copy of it
 * feeds the strip's content. Being covered is separate from both: it fades the strip but leaves it
 * mounted and its space open.
 */
import { memo, useMemo } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';

import { limitsOf } from '@/billing/billing-record';
import { seenBoostPref } from '@/billing/boost';
import { useReadyBilling } from '@/billing/use-billing';
import { useBoost } from '@/billing/use-boost';
import { useResetNow } from '@/billing/use-reset-now';
import { FitHeight } from '@/controls/fit-height';
import { useLingeringValue } from '@/controls/use-lingering';
import { useStore } from '@/foundation/store';

import { LEAVE_MS } from '../metrics';
import { LimitStrip } from './limit-strip';
import { stripView } from './strip-view';

/** In milliseconds. */
const COVER_MS = 150;

interface Props {
  onUpgrade: (reason: string) => void;
  /**
   * Handed on to FitHeight as it is.
   */
  onTarget: (height: number) => void;
  /** Something lies over it. */
  covered?: boolean;
}

/** Opens above the field while there is something to know about limits. */
export const LimitStripSlot = memo(function LimitStripSlot({ onUpgrade, onTarget, covered = false }: Props) {
  const view = useStripView();
  // The view turns null first and closes the height; the lingering copy gives the strip something
  // to draw while it leaves.
  const shown = useLingeringValue(view, LEAVE_MS);
  // The fade takes COVER_MS, but touches and assistive technology are shut out as soon as covered
  // is set.
  const opacity = useDerivedValue(() => withTiming(covered ? 0 : 1, { duration: COVER_MS }));
  const covering = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <FitHeight open={view !== null} onTarget={onTarget}>
      {shown && (
        <Animated.View aria-hidden={covered} style={[covered && styles.untouchable, covering]}>
          <LimitStrip view={shown} onUpgrade={onUpgrade} />
        </Animated.View>
      )}
    </FitHeight>
  );
});

function useStripView() {
  const billing = useReadyBilling();
  const block = limitsOf(billing)?.block ?? null;
  // Nobody else is shown how long a boost lasts.
  const { boost, phase, msLeft } = useBoost({ countdown: billing !== null && billing.isPaid && !block });
  // The id of a boost is kept, not a flag, so a later boost with another id counts as unseen
  // again.
  const seen = useStore(seenBoostPref);
  const now = useResetNow(block?.resetsAt ?? null);
  // The boost's parts are listed one by one because the object around them is built anew inside,
  // and would defeat the memo as a dependency.
  return useMemo(
    () => stripView({ billing, boost: { boost, phase, msLeft }, boostSeen: boost !== null && boost.id === seen, now }),
    [billing, boost, phase, msLeft, seen, now],
  );
}

const styles = StyleSheet.create({ untouchable: { pointerEvents: 'none' } });
