import { useEffect, useRef, useState, useTransition } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { BusyNote } from '@/controls/busy-note';
import { useAnnounced } from '@/controls/form/announced';
import { spacing } from '@/foundation/theme/tokens';
import { whenIdle } from '@/platform/idle';
import { useSteadyCallback } from '@/platform/steady-callback';

/**
 * Brings earlier rows into the list, one step an idle moment. `loadStep` is told whether a load begins, and gives false
 * when another step has to follow.
 */
export function useEarlierMessages(hasEarlier: boolean, loadStep: (isFresh: boolean) => boolean) {
  const [isPending, startTransition] = useTransition();
  const [asked, setAsked] = useState(0);
  const [finished, setFinished] = useState(0);
  const [retries, setRetries] = useState(0);
  const handled = useRef(0);

  const step = useSteadyCallback(() => {
    const isFresh = handled.current !== asked;
    handled.current = asked;
    if (!hasEarlier || loadStep(isFresh)) setFinished(asked);
    else setRetries((count) => count + 1);
  });
  useEffect(() => {
    if (asked === finished) return;
    return whenIdle(() => startTransition(() => step()));
  }, [asked, finished, retries, hasEarlier, step]);

  const loading = asked !== finished || isPending;
  return {
    loading,
    /** Absent while there is nothing to ask for. */
    request: hasEarlier && !loading ? () => setAsked((count) => count + 1) : null,
  };
}

/** In milliseconds. A load that ends within the delay never shows the badge. */
const BADGE_DELAY = 200;
const BADGE_IN = 90;
const BADGE_OUT = 140;
/** Once it shows, it can be read. */
const BADGE_STAYS = 450;
const BADGE_RETRY = 100;

/** When the badge is there, and how much of it. `mayShow` says whether the person would see it in place. */
export function useEarlierIndicator(loading: boolean, mayShow: () => boolean) {
  const [mounted, setMounted] = useState(false);
  const opacity = useSharedValue(0);
  /** When the badge begins to show. Null while there is none. */
  const showsAt = useRef<number | null>(null);

  const remove = () => {
    showsAt.current = null;
    setMounted(false);
  };
  const showWhenSeen = useSteadyCallback((): (() => void) => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const look = () => {
      if (!mayShow()) {
        timer = setTimeout(look, BADGE_RETRY);
        return;
      }
      if (showsAt.current === null) showsAt.current = performance.now() + BADGE_DELAY;
      setMounted(true);
      // Reduced motion would leave out the delay.
      opacity.set(withDelay(BADGE_DELAY, withTiming(1, { duration: BADGE_IN }), ReduceMotion.Never));
    };
    look();
    return () => clearTimeout(timer);
  });
  const hide = useSteadyCallback((): (() => void) | undefined => {
    if (showsAt.current === null) return undefined;
    const left = showsAt.current + BADGE_STAYS - performance.now();
    if (left > BADGE_STAYS) {
      opacity.set(0);
      remove();
      return undefined;
    }
    const timer = setTimeout(() => {
      opacity.set(
        withTiming(0, { duration: BADGE_OUT }, (isGone) => {
          if (isGone) scheduleOnRN(remove);
        }),
      );
    }, left);
    return () => clearTimeout(timer);
  });
  useEffect(() => (loading ? showWhenSeen() : hide()), [hide, loading, showWhenSeen]);

  return { mounted, opacity };
}

const LOADING = 'Loading older messages…';

interface EarlierMessagesProps {
  /** Height of what lies over the top of the list. */
  top: number;
  opacity: SharedValue<number>;
}

/** Says that earlier messages are on their way. */
export function EarlierMessages({ top, opacity }: EarlierMessagesProps) {
  const fading = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  useAnnounced(LOADING);
  return (
    <View style={[styles.layer, { top: top + spacing.sm }]}>
      <Animated.View style={fading}>
        <BusyNote text={LOADING} />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
});
