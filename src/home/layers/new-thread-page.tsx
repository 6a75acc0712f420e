import type { ReactNode } from 'react';
import { useWindowDimensions } from 'react-native';
import Animated, {
  useAnimatedReaction,
  useAnimatedStyle,
  useDerivedValue,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { FrostPane } from '@/controls/frost';
import { useKeyboardTapAway } from '@/controls/keyboard-tap-away';
import { land } from '@/foundation/haptics';
import { duration, ease } from '@/foundation/motion';
import { createThemedStyles } from '@/foundation/theme/theme';
import { ReachableView } from '@/platform/reachable-view';

import { ARRIVED } from '../drawer/drawer';
import { pulledCard } from './pulled-card';

interface Props {
  pull: SharedValue<number>;
  /** The page shows as far as it is pulled in, as a card, and not in the whole window. */
  isCard?: SharedValue<boolean>;
  /** Something else is open below, which gets every touch. */
  isPeeking?: boolean;
  /** The first message is on its way, and what it was written on fades. */
  isLeaving: boolean;
  children: ReactNode;
}

/** The page of a new chat or of a project. As a card it is a window onto the middle of the page in its full size. */
export function NewThreadPage({ pull, isCard, isPeeking = false, isLeaving, children }: Props) {
  const { width, height } = useWindowDimensions();
  const styles = useStyles();
  const tapAway = useKeyboardTapAway();

  // Only animated values decide, so that the page and what lies below it change in the same frame.
  const frame = useAnimatedStyle(() =>
    isCard?.get()
      ? pulledCard(pull.get(), { width, height })
      : { left: 0, top: 0, width, height, borderRadius: 0, opacity: 1 },
  );
  useAnimatedReaction(
    () => isCard?.get() === true && pull.get() >= width * (1 - ARRIVED),
    (isIn, wasIn) => {
      if (isIn && wasIn === false) scheduleOnRN(land);
    },
  );
  const shown = useDerivedValue(() => withTiming(isLeaving ? 0 : 1, { duration: duration.fast, easing: ease }));
  const fade = useAnimatedStyle(() => ({ opacity: shown.get() }));

  return (
    <Animated.View
      pointerEvents="box-none"
      style={[styles.page, isPeeking && styles.card, frame]}
    >
      <ReachableView isReachable={!isPeeking && !isLeaving} style={[styles.content, { width, height }]}>
        <FrostPane />
        <Animated.View {...tapAway} style={[styles.fill, fade]}>
          {children}
        </Animated.View>
      </ReachableView>
    </Animated.View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  page: { position: 'absolute', alignItems: 'center', justifyContent: 'center', backgroundColor: colors.background },
  card: {
    overflow: 'hidden',
    borderCurve: 'continuous',
    // A shadow alone does not show on black.
    boxShadow: `0 0 0 1px ${colors.hairline}, 0 8px 24px rgba(0, 0, 0, 0.18)`,
  },
  content: { flexShrink: 0 },
  fill: { flex: 1 },
}));
