/*
 * Draws quoted content beside a thin vertical bar, with an optional source line below it. The
 * written attributes become a text setting that styles the words, and its tone, where there is
 * one, also colours the bar.
 */
import { useMemo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import { attr } from '../attributes';
import type { UiPartProps } from '../frame/runtime';
import { UiChildren } from '../frame/ui-children';
import { useUiText } from '../frame/ui-text';
import { useBlockInks } from '../frame/use-block-inks';
import { useSettingColor } from '../frame/use-setting-color';
import { type } from '../measures';
import { textSetting } from '../text-settings';

export function UiQuote({ node: { attrs, children }, style }: UiPartProps) {
  const { foregroundSoft, foregroundMuted } = useColors();
  const inks = useBlockInks();
  const by = useUiText()(attr(attrs, 'by', 'author', 'cite', 'source'));
  // Memoised on `attrs`, so the setting keeps its identity between renders until the attributes
  // are replaced.
  const setting = useMemo(() => textSetting(attrs), [attrs]);
  const color = useSettingColor(setting) ?? foregroundSoft;
  // Without a tone the bar falls back to the ring ink, much as the words fall back to
  // `foregroundSoft`.
  const rule = setting.tone ? inks.tones[setting.tone].tone : inks.ring;
  return (
    <View style={[styles.quote, style]}>
      <View style={[styles.rule, { backgroundColor: rule }]} />
      <View style={styles.words}>
        <UiChildren nodes={children} look={{ style: setting.style, color }} />
        {by ? <Text style={[type.label, { color: foregroundMuted }]}>{by}</Text> : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  quote: { flexDirection: 'row', gap: 14, minWidth: 0 },
  rule: { width: 2, borderRadius: 1 },
  words: { flex: 1, minWidth: 0, gap: 6 },
});
