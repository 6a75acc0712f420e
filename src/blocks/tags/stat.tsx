/*
 * Shows one figure with an optional label, change and caption. The change is the part with logic:
 * its trend is either written or read from the sign of its words, and the trend picks an arrow and
 * a default tone. A written tone can replace that colour or switch it off without touching the
 * arrow.
 */
import IconArrowDownRight from '@tabler/icons-react-native/IconArrowDownRight';
import IconArrowUpRight from '@tabler/icons-react-native/IconArrowUpRight';
import { StyleSheet, Text, View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';
import { FittingText } from '@/platform/fitting-text';

import { attr, toneOf } from '../attributes';
import type { UiPartProps } from '../frame/runtime';
import { useUiText } from '../frame/ui-text';
import { useBlockInks } from '../frame/use-block-inks';
import { CONTROL_TEXT_SCALE, DISPLAY_TEXT_SCALE } from '../measures';
import { ToneGlyph, UiGlyph } from '../pieces/glyph';
import { UiLabel } from '../pieces/label';
import { useOwnCard } from '../pieces/own-card';
import { detailOf, titleOf } from '../synonyms';
import type { Tone } from '../tones';
import type { Attributes } from '../ui-node';

/**
 * The tones are only defaults. `changeTone` lets a written one win, for figures where a rise is
 * bad news.
 */
const TRENDS = {
  up: { glyph: { sf: 'arrow.up.right', fallback: IconArrowUpRight }, tone: 'green' },
  down: { glyph: { sf: 'arrow.down.right', fallback: IconArrowDownRight }, tone: 'red' },
} as const;

type Trend = keyof typeof TRENDS;

/**
 * A written `up` or `down` beats the sign, and any other written word is ignored. '+12%' gives
 * `up`, '-3' gives `down`, and '12%' or no text at all gives undefined, which draws no arrow.
 */
export function trendOf(written: string | undefined, change: string | undefined): Trend | undefined {
  if (written === 'up' || written === 'down') return written;
  const sign = change?.trim()[0];
  if (sign === '+') return 'up';
  // Both the keyboard hyphen and the typographic minus sign (U+2212) count as a minus.
  return sign === '-' || sign === '\u2212' ? 'down' : undefined;
}

/**
 * Undefined means the plain text colour. `neutral` and `none` have to be caught first, or the
 * trend's own tone would step in for them.
 */
function changeTone(attrs: Attributes, trend: Trend | undefined): Tone | undefined {
  const word = attrs.get('tone');
  if (word === 'neutral' || word === 'none') return undefined;
  return toneOf(word) ?? (trend && TRENDS[trend].tone);
}

export function UiStat({ node, style }: UiPartProps) {
  const { attrs } = node;
  const { foreground } = useColors();
  const card = useOwnCard({ padding: 14 });
  const textOf = useUiText();
  const label = textOf(titleOf(node));
  // These words are shown as they are; `Change` only looks at their first character to find a
  // trend.
  const change = textOf(attr(attrs, 'delta', 'change'));
  const caption = textOf(detailOf(node));
  return (
    <View style={[styles.stat, card, style]}>
      {label ? (
        <View style={styles.label}>
          <UiGlyph name={attrs.get('icon')} size={14} ink="foregroundMuted" />
          <UiLabel lines={1} style={styles.shrinks}>
            {label}
          </UiLabel>
        </View>
      ) : null}
      <View style={styles.values}>
        <FittingText least={0.5} maxFontSizeMultiplier={DISPLAY_TEXT_SCALE} style={[styles.value, { color: foreground }]}>
          {textOf(attrs.get('value')) ?? ''}
        </FittingText>
        {change ? <Change attrs={attrs} words={change} /> : null}
      </View>
      {caption ? <UiLabel>{caption}</UiLabel> : null}
    </View>
  );
}

/**
 * Takes the words after `textOf` has resolved them, so a sign that comes out of an expression sets
 * the trend as well. Arrow and words share one tone.
 */
function Change({ attrs, words }: { attrs: Attributes; words: string }) {
  const { foregroundSoft } = useColors();
  const inks = useBlockInks();
  const trend = trendOf(attrs.get('trend'), words);
  const tone = changeTone(attrs, trend);
  return (
    <View style={styles.change}>
      {trend && <ToneGlyph glyph={TRENDS[trend].glyph} size={13} tone={tone} />}
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={CONTROL_TEXT_SCALE}
        style={[styles.changeWords, { color: tone ? inks.tones[tone].ink : foregroundSoft }]}
      >
        {words}
      </Text>
    </View>
  );
}

/**
 * `values` wraps, so a change that doesn't fit beside a wide figure moves to the line below it.
 */
const styles = StyleSheet.create({
  stat: { gap: 2, minWidth: 0 },
  label: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  shrinks: { flexShrink: 1 },
  values: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 8 },
  value: { maxWidth: '100%', fontSize: 26, lineHeight: 32, fontWeight: '600', letterSpacing: -0.4 },
  change: { flexDirection: 'row', alignItems: 'center', gap: 2, flexShrink: 1 },
  changeWords: { flexShrink: 1, fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
});
