/*
 * Draws a callout: a tinted box with a glyph beside an optional title and body. A single word from
 * the attributes picks both the glyph, through KINDS, and the tint, through toneOf with the kind's
 * own tone as the fallback. An icon attribute that glyphFor can resolve replaces the kind's glyph
 * but leaves the tint alone. The body is left out when the children hold no words.
 */
import IconAlertCircle from '@tabler/icons-react-native/IconAlertCircle';
import IconAlertTriangle from '@tabler/icons-react-native/IconAlertTriangle';
import IconBulb from '@tabler/icons-react-native/IconBulb';
import IconCircleCheck from '@tabler/icons-react-native/IconCircleCheck';
import IconInfoCircle from '@tabler/icons-react-native/IconInfoCircle';
import { StyleSheet, Text, View } from 'react-native';

import { byWord } from '@/foundation/by-word';
import { glyphFor } from '@/foundation/glyphs/glyph-for';
import type { IconPair } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';

import { attr, toneOf } from '../attributes';
import type { UiPartProps } from '../frame/runtime';
import { UiChildren } from '../frame/ui-children';
import { useUiText } from '../frame/ui-text';
import { useBlockInks } from '../frame/use-block-inks';
import { type, WELL_PADDING } from '../measures';
import { ToneGlyph } from '../pieces/glyph';
import { titleOf } from '../synonyms';
import type { Tone } from '../tones';
import { hasWords } from '../ui-node';

/**
 * Without a tone the box takes the neutral hover colour instead of a tinted wash.
 */
interface Kind {
  glyph: IconPair;
  tone?: Tone;
}

/**
 * Kept by itself because it is used twice more: as the kind for a missing or unlisted word, and as
 * the source of the glyph for the neutral kind.
 */
const INFO: Kind = { glyph: { sf: 'info.circle.fill', fallback: IconInfoCircle }, tone: 'blue' };

const KINDS = byWord<Kind>([
  ['info', INFO],
  ['tip', { glyph: { sf: 'lightbulb.fill', fallback: IconBulb }, tone: 'yellow' }],
  ['success good', { glyph: { sf: 'checkmark.circle.fill', fallback: IconCircleCheck }, tone: 'green' }],
  [
    'warning warn caution',
    { glyph: { sf: 'exclamationmark.triangle.fill', fallback: IconAlertTriangle }, tone: 'yellow' },
  ],
  [
    'danger error critical',
    { glyph: { sf: 'exclamationmark.circle.fill', fallback: IconAlertCircle }, tone: 'red' },
  ],
  ['note neutral muted', { glyph: INFO.glyph }],
]);

export function UiCallout({ node, style }: UiPartProps) {
  const { attrs, children } = node;
  const { hover, foreground, foregroundSoft } = useColors();
  const inks = useBlockInks();
  const title = useUiText()(titleOf(node));
  // Trimmed and put in lower case since the keys of KINDS are written that way: " Warning " finds
  // the same kind as "warning".
  const word = attr(attrs, 'tone', 'type', 'kind', 'variant')?.trim().toLowerCase();
  const kind = KINDS.get(word ?? '') ?? INFO;
  // The word may name a tone instead of a kind, so toneOf is asked first. A word that is a tone
  // but no listed kind gets that tone with the info glyph; for "error", if toneOf has no answer,
  // the kind gives red.
  const tone = toneOf(word) ?? kind.tone;
  return (
    <View
      accessibilityRole="summary"
      style={[styles.callout, { backgroundColor: tone ? inks.tones[tone].wash : hover }, style]}
    >
      <View style={styles.glyph}>
        <ToneGlyph glyph={glyphFor(attrs.get('icon')) ?? kind.glyph} size={19} tone={tone} />
      </View>
      <View style={styles.words}>
        {title ? <Text style={[styles.title, { color: foreground }]}>{title}</Text> : null}
        {hasWords(children) && (
          <View style={styles.body}>
            <UiChildren nodes={children} look={{ style: type.detail, color: foregroundSoft }} />
          </View>
        )}
      </View>
    </View>
  );
}

/**
 * The words take the width that the glyph leaves, and minWidth 0 lets long text wrap there instead
 * of pushing the box wider.
 */
const styles = StyleSheet.create({
  callout: {
    flexDirection: 'row',
    gap: 10,
    minWidth: 0,
    padding: WELL_PADDING,
    borderRadius: 12,
    borderCurve: 'continuous',
  },
  glyph: { marginTop: 1 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  title: { fontSize: 16, lineHeight: 21, fontWeight: '500' },
  body: { gap: 8 },
});
