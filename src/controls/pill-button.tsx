/*
 * Draws a small capsule that shrinks while held and shows a label, with an icon after it if one is
 * given, on a filled colour or on glass. One ink, chosen from the flags, colours label, icon and
 * spinner alike. While busy the content turns transparent instead of leaving, so the capsule keeps
 * its width under the spinner.
 */
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { tap } from '@/foundation/haptics';
import { Icon, type IconPair } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import { GlassSurface } from './glass-surface';

/**
 * Half of it, 17, rounds both the pill and its glass, so the two outlines match. With the hit slop
 * of 5 above and below, a finger has 44 points to hit.
 */
const HEIGHT = 34;

interface Props {
  label: string;
  onPress: () => void;
  primary?: boolean;
  /** Stands on glass of its own. */
  glass?: boolean;
  disabled?: boolean;
  /**
   * Stops presses as `disabled` does, but keeps the usual colours.
   */
  busy?: boolean;
  trailing?: IconPair;
}

/** A small capsule with a word to press, for cards, panels and notices. */
export function PillButton({ label, onPress, primary = false, glass = false, disabled = false, busy = false, trailing }: Props) {
  const colors = useColors();
  // The hook gives no haptic, because `onPress` below calls `tap` itself.
  const { handlers, scaleStyle } = usePress({ scaleTo: 0.96, haptic: false });
  // Disabled outranks primary, here and in `fill`: a disabled primary button is muted on the hover
  // colour. Keep both in the same order, or ink and fill may come from different states.
  const ink = disabled ? 'foregroundMuted' : primary ? 'primaryForeground' : 'foreground';
  // In the dark the plain secondary colour can't be told from a card.
  const fill = disabled ? colors.hover : primary ? colors.primary : colors.secondaryPressed;

  return (
    <Animated.View style={scaleStyle}>
      <Pressable
        {...handlers}
        role="button"
        aria-label={label}
        aria-disabled={disabled}
        aria-busy={busy}
        disabled={disabled || busy}
        hitSlop={{ top: 5, bottom: 5, left: 4, right: 4 }}
        onPress={() => {
          tap();
          onPress();
        }}
        style={[styles.pill, trailing && styles.trailed, !glass && { backgroundColor: fill }]}
      >
        {glass && <GlassSurface interactive radius={HEIGHT / 2} style={StyleSheet.absoluteFill} />}
        <View style={[styles.content, busy && styles.unseen]}>
          <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={[styles.label, { color: colors[ink] }]}>
            {label}
          </Text>
          {trailing && <Icon {...trailing} size={13} weight="semibold" ink={ink} />}
        </View>
        {busy && <ActivityIndicator aria-hidden size="small" color={colors[ink]} style={StyleSheet.absoluteFill} />}
      </Pressable>
    </Animated.View>
  );
}

/**
 * `trailed` overrides only the right padding, 16 down to 13, so it has to follow `pill` in the
 * style array.
 */
const styles = StyleSheet.create({
  pill: {
    height: HEIGHT,
    minWidth: 76,
    paddingHorizontal: 16,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: HEIGHT / 2,
  },
  trailed: { paddingRight: 13 },
  content: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  unseen: { opacity: 0 },
  label: { ...typography.footnote, fontSize: 15, fontWeight: '600' },
});
