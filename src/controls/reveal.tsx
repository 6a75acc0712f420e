import { useEffect, useRef, type ReactNode } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { smoothOut } from '@/foundation/motion';
import { useSteadyCallback } from '@/platform/steady-callback';
import { heightNow } from '@/platform/view-rects';

const OPEN_MS = 250;
export const CLOSE_MS = 150;

/** Higher than anything: open content may grow as it likes. */
const UNBOUND = 100_000;

interface RevealProps {
  open: boolean;
  /** Is simply there at first, without unfolding. */
  instant: boolean;
  /** How far the content may be drawn beyond the sides. */
  bleed?: number;
  closeMs?: number;
  /** Called when it has closed, unless it was opened again meanwhile. */
  onClosed?: () => void;
  children?: ReactNode;
}

/** A box that unfolds to the height of its content, and folds away. */
export function Reveal({ open, instant, bleed = 0, closeMs = CLOSE_MS, onClosed, children }: RevealProps) {
  const progress = useSharedValue(instant ? 1 : 0);
  const height = useSharedValue(0);
  /** Before its first layout there is nothing to unfold to. */
  const isMeasured = useRef(instant);
  const content = useRef<View>(null);

  const move = (to: 0 | 1) => {
    progress.set(
      withTiming(to, { duration: to ? OPEN_MS : closeMs, easing: smoothOut }, (finished) => {
        'worklet';
        if (finished && to === 0 && onClosed) scheduleOnRN(onClosed);
      }),
    );
  };

  const isFirst = useRef(true);
  const turn = useSteadyCallback((isOpen: boolean) => {
    const isThere = isFirst.current && instant;
    isFirst.current = false;
    // What was there at once may grow for long, as a reply does, and needs no height until it folds.
    if (instant && !isOpen && content.current) height.set(heightNow(content.current) ?? 0);
    if (!isThere && (!isOpen || isMeasured.current)) move(isOpen ? 1 : 0);
  });
  useEffect(() => turn(open), [open, turn]);

  const unfolding = useAnimatedStyle(() => {
    const part = progress.get();
    const isOpen = part >= 1;
    return {
      maxHeight: isOpen ? UNBOUND : height.get() * part,
      opacity: part,
      overflow: isOpen ? 'visible' : 'hidden',
    };
  });

  return (
    <Animated.View style={[bleed > 0 && { marginHorizontal: -bleed, paddingHorizontal: bleed }, unfolding]}>
      <View
        ref={content}
        onLayout={
          instant
            ? undefined
            : ({ nativeEvent }) => {
                height.set(nativeEvent.layout.height);
                if (isMeasured.current) return;
                isMeasured.current = true;
                if (open) move(1);
              }
        }
      >
        {children}
      </View>
    </Animated.View>
  );
}
