/*
 * Lays out chips in a row that wraps, for choosing one or any number of them. No choice is kept
 * here: each drawing asks isChosen for every place in options, and a press only reports its place
 * through onPress. The owner has to change its own state and draw again before a chip looks
 * chosen.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { radioState } from '@/controls/chosen-state';
import { GlassControl } from '@/controls/glass-control';
import { detent } from '@/foundation/haptics';
import type { IconPair } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { useColors } from '@/foundation/theme/theme';
import { choiceKeys } from '@/platform/choice-keys';
import { HAS_GLASS } from '@/platform/glass';

import { CONTROL_TEXT_SCALE, TAP, type } from '../measures';

import { ToneGlyph } from './glyph';

interface ChipOption {
  /**
   * Used as the React key, so it must be unique within the group.
   */
  key: string;
  label: string;
  glyph?: IconPair;
}

interface ChipsProps {
  options: readonly ChipOption[];
  isChosen: (index: number) => boolean;
  onPress: (index: number) => void;
  /** How many can be chosen at a time. */
  kind: 'one' | 'any';
  /**
   * Names the group for screen readers; it is not drawn.
   */
  label: string;
  small?: boolean;
}

/** A group of chips to choose from. It shows what it is told is chosen. */
export function Chips({ options, isChosen, onPress, kind, label, small = false }: ChipsProps) {
  return (
    <View accessibilityRole={kind === 'one' ? 'radiogroup' : undefined} accessibilityLabel={label} style={styles.group}>
      {options.map((option, index) => (
        <Chip
          key={option.key}
          option={option}
          chosen={isChosen(index)}
          kind={kind}
          small={small}
          onPress={() => {
            // The tick comes from here for every press, whether or not the owner then changes the
            // choice. The chip's own press feedback has its haptics turned off, so that one press
            // is not felt twice.
            detent();
            onPress(index);
          }}
        />
      ))}
    </View>
  );
}

interface ChipProps extends Pick<ChipsProps, 'kind'> {
  option: ChipOption;
  chosen: boolean;
  small: boolean;
  onPress: () => void;
}

function Chip({ option: { label, glyph }, chosen, kind, small, onPress }: ChipProps) {
  const colors = useColors();
  const { handlers, scaleStyle, washStyle } = usePress({ scaleTo: 0.96, haptic: false });
  const height = small ? 32 : 36;
  // Widens the touch area to the height of TAP: a small chip of 32 gets 6 above and below, a usual
  // one of 36 gets 4, and both reach 44.
  const reach = (TAP - height) / 2;
  // A palette name rather than a colour, because ToneGlyph takes the name while the text looks the
  // colour up itself.
  const ink = chosen ? 'primaryForeground' : 'foregroundSoft';
  return (
    // On glass the material itself shows the press.
    <Animated.View style={[styles.chip, !HAS_GLASS && scaleStyle]}>
      <Pressable
        {...handlers}
        {...choiceKeys(onPress)}
        role={kind === 'one' ? 'radio' : 'checkbox'}
        aria-label={label}
        {...(kind === 'one' ? radioState(chosen) : { 'aria-checked': chosen })}
        hitSlop={{ top: reach, bottom: reach, left: 2, right: 2 }}
        onPress={onPress}
      >
        <GlassControl
          height={height}
          lit={chosen}
          fill={chosen ? colors.primary : colors.hover}
          wash={washStyle}
          style={[styles.body, { paddingHorizontal: small ? 12 : 14 }]}
        >
          {glyph && <ToneGlyph glyph={glyph} size={15} ink={ink} />}
          <Text
            numberOfLines={1}
            maxFontSizeMultiplier={CONTROL_TEXT_SCALE}
            style={[type.control, small && styles.smallWords, styles.words, { color: colors[ink] }]}
          >
            {label}
          </Text>
        </GlassControl>
      </Pressable>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  group: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  chip: { maxWidth: '100%' },
  body: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  words: { flexShrink: 1 },
  smallWords: { fontSize: 14, lineHeight: 18 },
});
