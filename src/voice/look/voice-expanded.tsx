import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import type { VoiceCall } from '@/app-state/voice-call';
import type { CallPicture } from '@/app-state/voice-call-pictures';
import { duration, ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useSteadyCallback } from '@/platform/steady-callback';
import { onBackButton } from '@/platform/back-button';
import { holdTouchesHere } from '@/platform/taps';
import { leadKeys } from '@/platform/key-place';
import { ReachableView } from '@/platform/reachable-view';

import { VoiceStage, type StageActions } from './voice-stage';

interface Props extends StageActions {
  call: VoiceCall;
  pictures: readonly CallPicture[];
  shown: boolean;
  aside: boolean;
  /** The stage has slid away. */
  onHidden: () => void;
}

/** Slides the stage of a call over the whole screen, and down again. */
export function VoiceExpanded({ call, pictures, shown, aside, onHidden, ...actions }: Props) {
  const { height } = useWindowDimensions();
  const isReduced = useReducedMotion();
  const [isMounted, setIsMounted] = useState(shown);
  if (shown && !isMounted) setIsMounted(true);

  const offset = useSharedValue(height);
  const hidden = useSteadyCallback(() => {
    setIsMounted(false);
    onHidden();
  });
  useEffect(() => {
    if (!isMounted) return;
    const time = shown ? duration.slow : duration.base;
    offset.set(
      withTiming(shown ? 0 : height, { duration: isReduced ? 0 : time, easing: ease }, (isOver) => {
        'worklet';
        if (isOver && !shown) scheduleOnRN(hidden);
      }),
    );
  }, [height, hidden, isMounted, isReduced, offset, shown]);
  const leave = useSteadyCallback(call.phase === 'ended' ? actions.onClose : actions.onMinimize);
  useEffect(() => {
    if (!shown) return;
    return onBackButton(() => {
      leave();
      return true;
    });
  }, [leave, shown]);
  const stage = useRef<View>(null);
  useLayoutEffect(() => {
    if (!shown) return;
    leadKeys(stage);
    // Or the second tap of two on what makes it small presses what it has covered.
    return holdTouchesHere;
  }, [shown]);
  const slide = useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));

  if (!isMounted) return null;
  const { phase, sessionId, muted, orb, notice } = call;
  return (
    <Animated.View pointerEvents="box-none" style={[StyleSheet.absoluteFill, slide]}>
      <ReachableView isReachable={shown && !aside} style={styles.fill}>
        <View ref={stage} style={styles.fill}>
          <VoiceStage
            {...actions}
            {...{ phase, muted, orb, notice, pictures, aside }}
            sessionId={phase === 'ended' ? null : sessionId}
          />
        </View>
      </ReachableView>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
