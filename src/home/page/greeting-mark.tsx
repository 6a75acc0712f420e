import IconGhost from '@tabler/icons-react-native/IconGhost';
import { useEffect, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';

import { markLanded } from '@/app-state/launch';
import { TwirlMark } from '@/controls/twirl-mark';
import { Icon } from '@/foundation/icon';
import { isReducedMotion } from '@/foundation/reduced-motion';
import { useColors } from '@/foundation/theme/theme';

import { LEAVE_MS } from './line-switch';
import { greetingEase } from './write-in';

/** The mark's width, and the height of its place. */
export const MARK_SIZE = 40;
const EYE_SIZE = 34;

/** The mark grows from this scale as it comes, and shrinks to it as it goes. */
const FAR = 0.86;
const FOCUS_MS = 800;
/** Until the mark before it has half gone. */
const SWITCH_WAIT_MS = 160;

interface Props {
  temporary: boolean;
  /** How often the mark has been switched for the other one. */
  switches: number;
  /** The other one is still on its way out. */
  isOtherLeaving: boolean;
  /** The splash's mark is on its way, and lands here. */
  isAwaited: boolean;
}

/** Above the greeting: the brand's mark, or an eye that doesn't look in a temporary chat. */
export function GreetingMark({ temporary, switches, isOtherLeaving, isAwaited }: Props) {
  return (
    <View style={styles.place}>
      {isOtherLeaving && (
        <Focus key={`out ${switches}`} isLeaving>
          <Mark temporary={!temporary} />
        </Focus>
      )}
      {isAwaited ? (
        <Landed>
          <Mark temporary={temporary} />
        </Landed>
      ) : (
        <Focus key={switches} delay={switches > 0 ? SWITCH_WAIT_MS : 0}>
          <Mark temporary={temporary} />
        </Focus>
      )}
    </View>
  );
}

function Mark({ temporary }: { temporary: boolean }) {
  const { foreground } = useColors();
  return temporary ? (
    <Icon sf="eye.slash" fallback={IconGhost} size={EYE_SIZE} color={foreground} />
  ) : (
    <TwirlMark size={MARK_SIZE} color={foreground} />
  );
}

/** Shows in the frame in which the flying mark goes. */
function Landed({ children }: { children: ReactNode }) {
  const landed = useAnimatedStyle(() => ({ opacity: markLanded.get() }));
  return <Animated.View style={[styles.layer, landed]}>{children}</Animated.View>;
}

interface FocusProps {
  children: ReactNode;
  isLeaving?: boolean;
  /** In milliseconds. */
  delay?: number;
}

/** Brings a mark in or takes it away, once. */
function Focus({ children, isLeaving = false, delay = 0 }: FocusProps) {
  const focus = useSharedValue(isLeaving || isReducedMotion() ? 1 : 0);
  useEffect(() => {
    const motion = { duration: isLeaving ? LEAVE_MS : FOCUS_MS, easing: greetingEase };
    focus.set(withDelay(delay, withTiming(isLeaving ? 0 : 1, motion)));
  }, [focus, isLeaving, delay]);
  const focused = useAnimatedStyle(() => ({
    opacity: focus.get(),
    transform: [{ scale: FAR + (1 - FAR) * focus.get() }],
  }));
  return (
    <Animated.View pointerEvents={isLeaving ? 'none' : 'auto'} style={[styles.layer, focused]}>
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  place: { width: MARK_SIZE, height: MARK_SIZE },
  layer: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
