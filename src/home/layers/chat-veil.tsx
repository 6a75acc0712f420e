import { StyleSheet, useWindowDimensions } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, type SharedValue } from 'react-native-reanimated';

import { openHold } from '@/app-state/open-hold';
import { PAGE } from '@/app-state/shell-geometry';
import { clamp } from '@/foundation/clamp';
import { useTheme } from '@/foundation/theme/theme';
import { BlurVeil, VEIL_BLURS } from '@/platform/blur-veil';

/** The blur moves in steps, so that it is not worked out anew for every frame. */
const BLUR_STEPS = 12;
const MAX_BLUR = 60;
/** The opacity of the dimming over a covered chat. Without a blur the chat's words would be read between those of the list. */
const VEILED = VEIL_BLURS ? 0.35 : 1;

/** How strongly a chat is veiled, given where the drawer is and how far an opened thread is held back. */
export function veilOf(progress: number, hold: number) {
  'worklet';
  const out = clamp(PAGE.chat - progress);
  const covered = Math.max(out, hold);
  return { blur: (Math.round(covered * BLUR_STEPS) / BLUR_STEPS) * MAX_BLUR, dim: covered * VEILED };
}

/** Frosts the chat while the thread list covers it, and while a thread opened from there gets ready. */
export function ChatVeil({ progress }: { progress: SharedValue<number> }) {
  const { width } = useWindowDimensions();
  const { colors, scheme } = useTheme();
  const blur = useDerivedValue(() => veilOf(progress.get(), openHold.get()).blur);
  const dim = useAnimatedStyle(() => ({ opacity: veilOf(progress.get(), openHold.get()).dim }));
  // Off the screen it costs nothing.
  const place = useAnimatedStyle(() => ({
    transform: [{ translateX: progress.get() >= PAGE.chat && openHold.get() <= 0 ? width : 0 }],
  }));

  return (
    <Animated.View style={[styles.veil, place]}>
      <BlurVeil intensity={blur} tint={scheme} />
      <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: colors.background }, dim]} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({ veil: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
