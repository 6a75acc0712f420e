import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  cancelAnimation,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useShellInsets } from '@/app-state/shell-geometry';
import { FrostPane } from '@/controls/frost';
import { duration, ease } from '@/foundation/motion';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { ThreadSkeleton } from './thread-skeleton';

/** In milliseconds: the longest that a thread whose messages are drawn stays covered. */
export const COVER_CAP_MS = 200;
/** A thread that comes sooner shows no outline. */
const OUTLINE_DELAY = 150;
/** The outline melts into the messages. */
const OUTLINE_OUT = 350;

const FADE = { duration: duration.fast, easing: ease };
/** Both delays are there to wait for the messages, also with reduced motion. */
const ALWAYS = ReduceMotion.Never;

interface Props {
  /** The thread was still loading when its page was first drawn. */
  outline: boolean;
  /** The outline needs no delay: nobody sees it come. */
  outlineAtOnce: boolean;
  /** While true the cover can't be seen. */
  lifted?: SharedValue<boolean>;
  /** The messages are drawn. */
  armed: boolean;
  /** The messages stand in their place, or there are none. */
  gone: boolean;
  /** Called when the cover has faded. Another function begins the fading anew. */
  onGone: () => void;
}

/** Hides a thread that opens until its end stands on the screen. */
export function ThreadCover({ outline, outlineAtOnce, lifted, armed, gone, onGone }: Props) {
  const styles = useStyles();
  const { top, left, right } = useShellInsets();
  const opacity = useSharedValue(1);
  const outlined = useOutline({ wanted: outline, atOnce: outlineAtOnce, late: armed || gone });

  useEffect(() => {
    if (armed) opacity.set(withDelay(COVER_CAP_MS, fadeOut(FADE.duration, onGone), ALWAYS));
  }, [armed, opacity, onGone]);

  useEffect(() => {
    if (!gone) return;
    opacity.set(fadeOut(outline ? OUTLINE_OUT : FADE.duration, onGone));
    return () => cancelAnimation(opacity);
  }, [gone, opacity, onGone, outline]);

  const fading = useAnimatedStyle(() => ({ opacity: lifted?.get() ? 0 : opacity.get() }));
  const outlining = useAnimatedStyle(() => ({ opacity: outlined.get() }));
  const room = { paddingTop: top + spacing.sm, paddingLeft: left + spacing.lg, paddingRight: right + spacing.lg };

  return (
    <Animated.View style={[styles.cover, room, fading]}>
      <FrostPane />
      {outline && (
        <Animated.View style={outlining}>
          <ThreadSkeleton />
        </Animated.View>
      )}
    </Animated.View>
  );
}

/** The opacity of the outline. It comes only while there is still something to wait for. */
function useOutline({ wanted, atOnce, late }: { wanted: boolean; atOnce: boolean; late: boolean }) {
  const [isThere] = useState(wanted && atOnce);
  const opacity = useSharedValue(isThere ? 1 : 0);
  useEffect(() => {
    if (!wanted || isThere || late) return;
    opacity.set(withDelay(OUTLINE_DELAY, withTiming(1, FADE), ALWAYS));
    return () => cancelAnimation(opacity);
  }, [wanted, isThere, late, opacity]);
  return opacity;
}

const fadeOut = (ms: number, onGone: () => void) =>
  withTiming(0, { duration: ms, easing: ease }, (isFinished) => {
    'worklet';
    if (isFinished) scheduleOnRN(onGone);
  });

const useStyles = createThemedStyles((colors) => ({
  cover: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none', backgroundColor: colors.background },
}));
