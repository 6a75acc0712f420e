import type { ReactNode } from 'react';
import { Pressable, Text, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { Icon, type IconPair } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';

import { useAppearing } from './appear';

/** The height of a pill, and the width of a round one. */
const GLASS_PILL = 32;
const GLASS_PILL_SLOP = 6;
/** The side of the box for what leads a picker pill. */
const GLASS_PILL_LEAD = 15;
/** Glyph sizes beside words, and alone. */
const GLASS_PILL_GLYPH = { beside: 11, alone: 14 } as const;

interface PillContent {
  label?: string;
  /** Stands before the words. */
  leading?: ReactNode;
  icon: IconPair;
  /** Words wider than this are cut. */
  maxLabelWidth?: number;
}

interface GlassPillProps extends PillContent {
  onPress: () => void;
  opensPicker?: boolean;
  /** The words, if not given. */
  accessibilityLabel?: string;
  shown?: boolean;
  /** Something lies in the pill's place: it goes at once, and comes back so. */
  covered?: boolean;
  /** Visible, but not to be pressed. */
  blocked?: boolean;
  /** The place in a row of pills that are shown together. */
  order?: number;
}

/** A capsule with words and a glyph, or a round one with a glyph alone. */
export function GlassPill({
  onPress,
  opensPicker = false,
  accessibilityLabel,
  shown = true,
  covered = false,
  blocked = false,
  order = 0,
  ...content
}: GlassPillProps) {
  const styles = useStyles();
  const appearing = useAppearing(shown, order);
  const fadeStyle = useAnimatedStyle(() => ({ opacity: covered ? 0 : appearing.get() }));
  const { handlers, scaleStyle } = usePress({ scaleTo: 0.94, haptic: false });
  const isLive = shown && !covered && !blocked;

  return (
    <Animated.View aria-hidden={!isLive} style={[!isLive && styles.untouchable, fadeStyle, scaleStyle]}>
      <Pressable
        {...handlers}
        role="button"
        aria-label={accessibilityLabel ?? content.label}
        disabled={!isLive}
        hitSlop={GLASS_PILL_SLOP}
        onPress={onPress}
        style={[styles.pill, !opensPicker && (content.label ? styles.padded : styles.round)]}
      >
        {opensPicker ? <PickerPillContent {...content} /> : <PlainPillContent {...content} />}
      </Pressable>
    </Animated.View>
  );
}

function PlainPillContent({ label, leading, icon, maxLabelWidth }: PillContent) {
  const styles = useStyles();
  return (
    <>
      {leading}
      {label ? (
        <Text numberOfLines={1} style={[styles.words, { maxWidth: maxLabelWidth }]}>
          {label}
        </Text>
      ) : null}
      <Icon
        {...icon}
        size={label ? GLASS_PILL_GLYPH.beside + 1 : GLASS_PILL_GLYPH.alone}
        ink={label ? 'foregroundSoft' : 'foreground'}
      />
    </>
  );
}

/** The inside of a pill that opens a picker, also for pickers that bring a button of their own. */
export function PickerPillContent({ label, leading, icon, maxLabelWidth }: PillContent) {
  const styles = useStyles();
  return (
    <View collapsable={false} style={[styles.content, label ? styles.padded : styles.round]}>
      {leading ? <View style={styles.lead}>{leading}</View> : null}
      {label ? (
        <Text
          numberOfLines={1}
          adjustsFontSizeToFit
          allowFontScaling={false}
          style={[styles.words, { maxWidth: maxLabelWidth }]}
        >
          {label}
        </Text>
      ) : null}
      <Icon
        {...icon}
        weight="semibold"
        size={label ? GLASS_PILL_GLYPH.beside : GLASS_PILL_GLYPH.alone}
        ink={label ? 'foregroundSoft' : 'foreground'}
      />
    </View>
  );
}

const row = {
  height: GLASS_PILL,
  flexDirection: 'row',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 4,
} as const;

const useStyles = createThemedStyles((colors) => ({
  untouchable: { pointerEvents: 'none' },
  pill: { ...row, borderRadius: GLASS_PILL / 2, backgroundColor: colors.glassFill },
  content: { ...row, pointerEvents: 'none' },
  padded: { paddingHorizontal: 13 },
  round: { width: GLASS_PILL },
  lead: { width: GLASS_PILL_LEAD, height: GLASS_PILL_LEAD, alignItems: 'center', justifyContent: 'center' },
  words: { fontSize: 13, fontWeight: '600', color: colors.foreground },
}));
