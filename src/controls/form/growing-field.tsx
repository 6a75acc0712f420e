import { useLayoutEffect, useRef, useState, type Ref } from 'react';
import {
  PixelRatio,
  StyleSheet,
  Text,
  TextInput,
  type LayoutChangeEvent,
  type StyleProp,
  type TextInputProps,
  type ViewStyle,
} from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import { noteMove } from '@/app-state/place';
import { clamp } from '@/foundation/clamp';
import { spring } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useTextScale } from '@/foundation/theme/text-scale';
import { useTheme } from '@/foundation/theme/theme';

import { fieldInks } from './field-inks';

const MAX_FONT_SCALE = 1.35;

interface Props {
  ref?: Ref<TextInput>;
  value: string;
  onChangeText: (text: string) => void;
  onKeyPress?: TextInputProps['onKeyPress'];
  placeholder: string;
  accessibilityLabel: string;
  fontSize: number;
  lineHeight: number;
  /** Above and below the text, or the height that one line shall fill. */
  padY: number | { fit: number };
  padX: number;
  /** The text scrolls beyond these. */
  maxLines: number;
  autoFocus?: boolean;
  /** A new height is reached in a glide. */
  glide?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A field that grows with its text. */
export function GrowingField({
  ref,
  value,
  onChangeText,
  onKeyPress,
  placeholder,
  accessibilityLabel,
  fontSize,
  lineHeight,
  padY,
  padX,
  maxLines,
  autoFocus = false,
  glide = true,
  style,
}: Props) {
  const { colors, scheme } = useTheme();
  const line = lineHeight * useTextScale(MAX_FONT_SCALE);
  const inset = typeof padY === 'number' ? padY : Math.max(0, (padY.fit - line) / 2);
  const [measured, setMeasured] = useState<number>();
  const lines = value === '' ? 1 : (measured ?? 1);
  const height = PixelRatio.roundToNearestPixel(lines * line + 2 * inset);
  const heightStyle = useGlidingHeight(height, { measured: measured !== undefined, glide });

  const measure = ({ nativeEvent }: LayoutChangeEvent) =>
    setMeasured(clamp(Math.round((nativeEvent.layout.height - 2 * inset) / line), 1, maxLines));
  const text = { fontSize, lineHeight, paddingVertical: inset, paddingHorizontal: padX };

  return (
    <Animated.View style={[styles.box, style, heightStyle]}>
      <Text
        aria-hidden
        importantForAccessibility="no-hide-descendants"
        maxFontSizeMultiplier={MAX_FONT_SCALE}
        onLayout={measure}
        style={[styles.twin, text]}
      >
        {/* An empty last line has no height by itself. */}
        {value.endsWith('\n') ? `${value}\u200b` : value}
      </Text>
      <TextInput
        ref={ref}
        multiline
        value={value}
        onChangeText={(text) => {
          noteMove();
          onChangeText(text);
        }}
        onKeyPress={onKeyPress}
        placeholder={placeholder}
        placeholderTextColor={colors.foregroundMuted}
        aria-label={accessibilityLabel}
        autoFocus={autoFocus}
        submitBehavior="newline"
        keyboardAppearance={scheme}
        {...fieldInks(colors)}
        maxFontSizeMultiplier={MAX_FONT_SCALE}
        style={[styles.input, text, { color: colors.foreground }]}
      />
    </Animated.View>
  );
}

/** Glides from height to height. The first one that is measured is there at once. */
function useGlidingHeight(height: number, { measured, glide }: { measured: boolean; glide: boolean }) {
  const isReduced = useReducedMotion();
  const glides = glide && !isReduced;
  const shown = useSharedValue(height);
  const wasMeasured = useRef(false);
  useLayoutEffect(() => {
    shown.set(glides && wasMeasured.current ? withSpring(height, spring.glide) : height);
    wasMeasured.current = measured;
  }, [shown, height, measured, glides]);
  return useAnimatedStyle(() => ({ height: shown.get() }));
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden' },
  twin: { position: 'absolute', top: 0, left: 0, right: 0, opacity: 0, pointerEvents: 'none' },
  input: { flex: 1, textAlignVertical: 'top', outlineStyle: 'solid', outlineWidth: 0 },
});
