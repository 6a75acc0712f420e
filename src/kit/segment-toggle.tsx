import { useLayoutEffect, useRef, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import { detent } from '@/foundation/haptics';
import { spring } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { choiceKeys } from '@/platform/choice-keys';
import { layoutDirection } from '@/platform/layout-direction';

import { washOf } from './wash';

const HEIGHT = 30;
const EDGE = 2;
const MAX_FONT_SCALE = 1.2;

interface SegmentToggleProps {
  value: string;
  onChange: (value: string) => void;
  options: readonly { value: string; label: string }[];
  accessibilityLabel: string;
  haptic?: boolean;
  disabled?: boolean;
}

/** A few short choices side by side. A thumb glides to the chosen one. */
export function SegmentToggle({ value, onChange, options, accessibilityLabel, haptic = true, disabled = false }: SegmentToggleProps) {
  const styles = useStyles();
  const [width, setWidth] = useState(0);
  const chosen = Math.max(
    0,
    options.findIndex((option) => option.value === value),
  );
  const segment = width === 0 ? 0 : (width - 2 * EDGE) / options.length;
  const thumbStyle = useThumb(chosen, segment);
  const choose = (next: string) => {
    if (next === value || disabled) return;
    if (haptic) detent();
    onChange(next);
  };

  return (
    <View
      role="radiogroup"
      aria-label={accessibilityLabel}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[styles.track, disabled && styles.disabled]}
    >
      {segment > 0 && <Animated.View style={[styles.thumb, styles.gliding, { width: segment }, thumbStyle]} />}
      {options.map((option) => {
        const isChosen = option.value === value;
        return (
          <Pressable
            key={option.value}
            {...choiceKeys(() => choose(option.value))}
            role="radio"
            aria-checked={isChosen}
            aria-label={option.label}
            aria-disabled={disabled}
            disabled={disabled}
            hitSlop={{ top: 6, bottom: 6 }}
            onPress={() => choose(option.value)}
            // Until the track is measured the choice has the thumb's look itself, or its words would be hard to see.
            style={[styles.segment, isChosen && segment === 0 && styles.thumb]}
          >
            <Text numberOfLines={1} maxFontSizeMultiplier={MAX_FONT_SCALE} style={[styles.label, isChosen && styles.chosen]}>
              {option.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/** The thumb is simply there at first, and glides from then on. */
function useThumb(chosen: number, segment: number) {
  const isReduced = useReducedMotion();
  const position = useSharedValue(0);
  const isPlaced = useRef(false);
  useLayoutEffect(() => {
    if (segment === 0) return;
    const target = chosen * segment;
    position.set(isPlaced.current && !isReduced ? withSpring(target, spring.glide) : target);
    isPlaced.current = true;
  }, [chosen, isReduced, position, segment]);
  return useAnimatedStyle(() => ({ transform: [{ translateX: position.get() }] }));
}

const useStyles = createThemedStyles((colors) => ({
  track: {
    ...layoutDirection('ltr'),
    minHeight: HEIGHT,
    flexDirection: 'row',
    padding: EDGE,
    borderRadius: HEIGHT / 2,
    backgroundColor: washOf(colors.foreground),
  },
  disabled: { opacity: 0.45 },
  thumb: { borderRadius: HEIGHT / 2 - EDGE, backgroundColor: colors.primary },
  gliding: { position: 'absolute', top: EDGE, bottom: EDGE, left: EDGE },
  segment: { flex: 1, minWidth: 0, alignItems: 'center', justifyContent: 'center', paddingHorizontal: EDGE },
  label: { ...typography.footnote, fontWeight: '600', color: colors.foregroundSoft },
  chosen: { color: colors.primaryForeground },
}));
