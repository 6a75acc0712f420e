/*
 * Draws a round pane of blurred glass with an icon or a spinner in it. With onPress it is a
 * button; without it, or while busy, the same pane is hidden from screen readers and lets touches
 * through.
 */
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native';
import Animated, { makeMutable } from 'react-native-reanimated';

import { Icon, type IconPair } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { BlurVeil } from '@/platform/blur-veil';

interface Props {
  icon: IconPair;
  /** The diameter. */
  size: number;
  /** The size of the icon. */
  glyph: number;
  /** Without it the disc is only a sign. */
  onPress?: () => void;
  label?: string;
  /** What it lies on. */
  tone?: 'picture' | 'screen';
  busy?: boolean;
}

/**
 * Made once for all discs, outside the component, so a render doesn't create another shared value.
 */
const INTENSITY = makeMutable(40);
const TONES = {
  picture: { tint: 'dark', wash: 'rgba(0, 0, 0, 0.28)' },
  screen: { tint: 'light', wash: 'rgba(255, 255, 255, 0.08)' },
} as const;
const LEAST_REACH = 44;

/** A round pane of glass over a picture or a dark screen. */
export function GlassDisc({ icon, size, glyph, onPress, label, tone = 'picture', busy = false }: Props) {
  const { handlers, scaleStyle, tapped } = usePress({ scaleTo: 0.86 });
  const { tint, wash } = TONES[tone];
  // The spinner takes the icon's place inside the pane, so the disc keeps its size while busy.
  const content = busy ? (
    <ActivityIndicator aria-hidden color="#ffffff" />
  ) : (
    <Icon {...icon} size={glyph} weight="semibold" color="#ffffff" />
  );
  // The blur and its wash lie in a layer of their own behind the content. Only the content shrinks
  // under a press; the glass keeps its size.
  const pane = (
    <View style={[styles.pane, { width: size, height: size, borderRadius: size / 2 }]}>
      <View style={[StyleSheet.absoluteFill, styles.untouchable]}>
        <BlurVeil intensity={INTENSITY} tint={tint} />
        <View style={[StyleSheet.absoluteFill, { backgroundColor: wash }]} />
      </View>
      <Animated.View style={scaleStyle}>{content}</Animated.View>
    </View>
  );
  // A busy disc stops being a button, so a second press can't start the same work again.
  if (!onPress || busy) {
    return (
      <View aria-hidden style={styles.untouchable}>
        {pane}
      </View>
    );
  }
  // hitSlop widens the touch area of a small disc to LEAST_REACH: a size of 32 gets (44 - 32) / 2
  // = 6 on each side, and from 44 up it gets 0.
  return (
    <Pressable
      {...handlers}
      role="button"
      aria-label={label}
      hitSlop={Math.max(0, (LEAST_REACH - size) / 2)}
      onPress={() => {
        tapped();
        onPress();
      }}
    >
      {pane}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  pane: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  untouchable: { pointerEvents: 'none' },
});
