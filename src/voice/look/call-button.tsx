/*
 * Draws one pressable shape whose size, colours and words follow from a few props. The size picks
 * the measures and decides whether the label shows; being prominent or selected picks the filled
 * colours. The press hook supplies the touch handlers and the scaling of the surrounding view.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import Animated from 'react-native-reanimated';

import { Icon, type IconPair } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { useColors } from '@/foundation/theme/theme';

/**
 * In points. The two lesser sizes also get 6 points of touch area on each side, so a small button
 * of 36 can be hit across 48.
 */
export const CALL_BUTTON = {
  large: { side: 64, glyph: 22 },
  bar: { side: 40, glyph: 17 },
  small: { side: 36, glyph: 15 },
} as const;

type ButtonSize = keyof typeof CALL_BUTTON;

/** The font size of a button's words. */
export const CALL_WORDS = 17;

/** Only large buttons have room for words. */
export const callButtonWords = (label: string | undefined, size: ButtonSize) => (size === 'large' ? label : undefined);

/**
 * The label is only what may be seen, so the accessibility label is required: a button without
 * words has no other name for a screen reader.
 */
interface Props {
  icon: IconPair;
  label?: string;
  accessibilityLabel: string;
  onPress: () => void;
  prominent?: boolean;
  /** Shows what the name says. */
  selected?: boolean;
  haptic?: boolean;
  size?: ButtonSize;
}

/** A round button of a call. */
export function CallButton({
  icon,
  label,
  accessibilityLabel,
  onPress,
  prominent = false,
  selected,
  haptic = true,
  size = 'large',
}: Props) {
  const colors = useColors();
  const { handlers, scaleStyle, tapped } = usePress({ scaleTo: 0.92, haptic });
  // Undefined words make the button a circle as wide as it is high; otherwise it grows with its
  // text and padding.
  const words = callButtonWords(label, size);
  const { side, glyph } = CALL_BUTTON[size];
  // Filled buttons need the matching ink as well, so both colours hang on this one value.
  const isFilled = prominent || selected === true;
  const ink = isFilled ? 'primaryForeground' : 'foreground';
  // Small ones stand on glass, which in the dark has the colour of the others.
  const rest = size === 'small' ? colors.secondaryPressed : colors.secondary;
  // Half the height rounds the ends fully: 32 for a large button, which gives a circle without
  // words and a capsule with them.
  const shape = { height: side, borderRadius: side / 2, backgroundColor: isFilled ? colors.primary : rest };
  return (
    <Animated.View style={scaleStyle}>
      <Pressable
        {...handlers}
        role="button"
        aria-label={accessibilityLabel}
        hitSlop={size === 'large' ? 0 : 6}
        onPress={() => {
          tapped();
          onPress();
        }}
        style={[styles.button, shape, words === undefined ? { width: side } : styles.worded]}
      >
        <Icon {...icon} size={glyph} weight="semibold" ink={ink} />
        {words !== undefined && (
          <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={[styles.words, { color: colors[ink] }]}>
            {words}
          </Text>
        )}
      </Pressable>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  worded: { paddingHorizontal: 26, gap: 8 },
  words: { fontSize: CALL_WORDS, fontWeight: '600' },
});
