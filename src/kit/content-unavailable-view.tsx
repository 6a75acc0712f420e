/*
 * Draws a centred column of symbol, title, description and actions, each left out when it isn't
 * given. Both texts take their settings from the surrounding environment but replace its font with
 * one fixed here, and the colours come from the theme. The actions are put inside PlainContent.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { useEnv } from './environment';
import { fontOf } from './fonts';
import { Glyph } from './glyph';
import { glyphOf } from './glyphs';
import { PlainContent } from './place';
import { textStyleOf } from './text-style';

/**
 * An empty title or description counts as missing, so no blank line or gap is left for it. A
 * symbol name that is not in the glyph table is skipped too, where Glyph alone would keep an empty
 * square.
 */
interface ContentUnavailableViewProps {
  title?: string;
  /** The name of a symbol. */
  systemImage?: string;
  description?: string;
  /** Buttons, as a way on. */
  actions?: ReactNode;
}

/**
 * Made once for all instances: size 20 on a line height of 25, with semibold giving weight 600
 * where title3 has none of its own.
 */
const TITLE = fontOf({ textStyle: 'title3', weight: 'semibold' });
const DESCRIPTION = fontOf({ textStyle: 'subheadline' });

/** Stands where a page has nothing to show, and says why. */
export function ContentUnavailableView({ title, systemImage, description, actions }: ContentUnavailableViewProps) {
  // Spread before the font at each use, so a font handed down from above doesn't win.
  const env = useEnv();
  const { foreground, foregroundMuted } = useColors();
  return (
    <View style={styles.column}>
      {glyphOf(systemImage) && <Glyph name={systemImage} size={44} color={foregroundMuted} weight="light" />}
      {title ? (
        <Text role="heading" style={[textStyleOf({ ...env, font: TITLE }, foreground), styles.centered]}>
          {title}
        </Text>
      ) : null}
      {description ? (
        <Text style={[textStyleOf({ ...env, font: DESCRIPTION }, foregroundMuted), styles.centered]}>{description}</Text>
      ) : null}
      {actions ? (
        <View style={styles.actions}>
          <PlainContent>{actions}</PlainContent>
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  column: {
    maxWidth: '100%',
    alignItems: 'center',
    gap: spacing.sm,
    paddingVertical: spacing.xxl + spacing.lg,
    paddingHorizontal: spacing.xl,
  },
  // A word as long as a line is broken.
  centered: { maxWidth: '100%', textAlign: 'center' },
  actions: { marginTop: spacing.sm },
});
