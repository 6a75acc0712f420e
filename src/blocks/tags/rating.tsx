/*
 * Shows a score as stars, followed by the number and an optional note. Two equal rows of stars lie
 * on top of each other: a faint one at full width, and a toned one in a box cut to the score's
 * share of that width. The same bounded score feeds the picture, the number and the spoken
 * description.
 */
import IconStarFilled from '@tabler/icons-react-native/IconStarFilled';
import { StyleSheet, Text, View } from 'react-native';

import { clamp } from '@/foundation/clamp';
import { formatNumber } from '@/foundation/format-number';
import { Icon } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';
import { layoutDirection } from '@/platform/layout-direction';
import { saidAs } from '@/platform/said-as';

import { attr, toneOf } from '../attributes';
import type { UiPartProps } from '../frame/runtime';
import { useUiText, useUiValues } from '../frame/ui-text';
import { useToneStrings } from '../frame/use-block-inks';
import { type } from '../measures';
import { UiLabel } from '../pieces/label';

export function UiRating({ node: { attrs }, style }: UiPartProps) {
  const { foreground } = useColors();
  const inks = useToneStrings();
  const textOf = useUiText();
  const values = useUiValues();
  // At least one star keeps the division below from being by zero: a `max` of 0 gives 1, 4.6 gives
  // 5 and 50 gives 10.
  const stars = clamp(Math.round(values.number(attrs.get('max')) ?? 5), 1, 10);
  // Bounded by `stars`, so it has to come after it. It isn't rounded: 3.5 of 5 cuts the lit row at
  // 70%, halfway through the fourth star.
  const score = clamp(values.number(attrs.get('value')) ?? 0, 0, stars);
  const tone = toneOf(textOf(attrs.get('tone'))) ?? 'yellow';
  const note = textOf(attr(attrs, 'label', 'caption', 'count'));
  return (
    <View {...saidAs(`${score} out of ${stars}`)} style={[styles.rating, style]}>
      <View style={styles.stars}>
        <Stars count={stars} color={inks.extra.hoverStrong} />
        <View style={[styles.lit, { width: `${(score / stars) * 100}%` }]}>
          <Stars count={stars} color={inks.tone(tone).tone} />
        </View>
      </View>
      <Text style={[styles.score, { color: foreground }]}>{formatNumber(score, { maximumFractionDigits: 1 })}</Text>
      {note ? (
        <UiLabel lines={1} style={styles.note}>
          {note}
        </UiLabel>
      ) : null}
    </View>
  );
}

const Stars = ({ count, color }: { count: number; color: string }) => (
  <View style={styles.row}>
    {Array.from({ length: count }, (_, index) => (
      <Icon key={index} sf="star.fill" fallback={IconStarFilled} size={17} color={color} />
    ))}
  </View>
);

/**
 * `lit` hangs from the start edge and clips what overflows it, so it relies on the direction that
 * `stars` fixes.
 */
const styles = StyleSheet.create({
  rating: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 7, maxWidth: '100%' },
  stars: { ...layoutDirection('ltr'), flexShrink: 0 },
  row: { flexDirection: 'row' },
  lit: { position: 'absolute', top: 0, bottom: 0, start: 0, overflow: 'hidden' },
  score: { ...type.label, fontSize: 14, lineHeight: 19, fontWeight: '500', fontVariant: ['tabular-nums'] },
  note: { flexShrink: 1 },
});
