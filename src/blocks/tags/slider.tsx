/*
 * Draws a labelled slider whose value lives in the block's shared values. The held value is read
 * as a number and brought into the written range, and the result goes both to the text at the end
 * of the label line and to `NumberSlider`, which reports changes back through `setValue`.
 */
import { StyleSheet, Text, View } from 'react-native';

import { clamp } from '@/foundation/clamp';
import { formatNumber } from '@/foundation/format-number';
import { useColors } from '@/foundation/theme/theme';

import { useOnSurface, type UiPartProps } from '../frame/runtime';
import { useUiText } from '../frame/ui-text';
import { useUiValue } from '../frame/use-ui-value';
import { CONTROL_TEXT_SCALE } from '../measures';
import { UiLabel } from '../pieces/label';
import { writtenValue } from '../scope';
import { titleOf } from '../synonyms';
import type { Attributes } from '../ui-node';
import { toNumber, withUnit } from '../ui-values';

import { NumberSlider } from './number-slider';

/**
 * Always gives a range that can be used: `max` is never below `min`, and `step` is above zero. For
 * min 5, max 2 and step -2 the result is 5, 5 and 0.01.
 */
export function rangeOf(attrs: Attributes): { min: number; max: number; step: number } {
  const min = toNumber(attrs.get('min')) ?? 0;
  const max = Math.max(min, toNumber(attrs.get('max')) ?? 100);
  const step = toNumber(attrs.get('step')) ?? 0;
  // Without a positive step, a span of at most 1 moves in hundredths, and a wider one in whole
  // numbers.
  return { min, max, step: step > 0 ? step : max - min <= 1 ? 0.01 : 1 };
}

/**
 * Counts the digits after the point as JavaScript prints the number: 0.125 gives 3, and 10 gives
 * 0.
 */
const decimalsOf = (number: number) => String(number).split('.')[1]?.length ?? 0;

/** With as many decimals as its steps have, so that each of them reads differently. */
export function sliderText(value: number, { min, step }: { min: number; step: number }, unit: string | undefined) {
  // `min` counts too, because steps start from it: from 0.125 in steps of 1, each value ends in
  // .125. The result is an upper limit between 2 and 6, so whole numbers don't gain zeros.
  const digits = clamp(Math.max(decimalsOf(min), decimalsOf(step)), 2, 6);
  return withUnit(formatNumber(value, { maximumFractionDigits: digits }), unit);
}

export function UiSlider({ node, style }: UiPartProps) {
  const { attrs } = node;
  const { foreground, surface, background } = useColors();
  const onSurface = useOnSurface();
  const textOf = useUiText();
  const [held, setValue] = useUiValue(node, writtenValue(node));
  const range = rangeOf(attrs);
  // What is held may be no number, or lie outside the range. It is corrected for drawing only;
  // nothing is written back until the slider reports a change.
  const value = clamp(toNumber(held) ?? range.min, range.min, range.max);
  const valueText = sliderText(value, range, textOf(attrs.get('unit')));
  const label = textOf(titleOf(node));
  return (
    <View style={[{ minWidth: 0 }, style]}>
      <View style={styles.line}>
        <UiLabel lines={1} style={styles.label}>
          {label}
        </UiLabel>
        <Text numberOfLines={1} maxFontSizeMultiplier={CONTROL_TEXT_SCALE} style={[styles.value, { color: foreground }]}>
          {valueText}
        </Text>
      </View>
      <NumberSlider
        {...range}
        value={value}
        onChange={setValue}
        label={label || 'Value'}
        valueText={valueText}
        ground={onSurface ? surface : background}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  // The track is as tall as a finger needs it.
  line: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 12, marginBottom: -6 },
  label: { flexShrink: 1 },
  value: { flexShrink: 0, maxWidth: '60%', fontSize: 15, lineHeight: 20, fontWeight: '500', fontVariant: ['tabular-nums'] },
});
