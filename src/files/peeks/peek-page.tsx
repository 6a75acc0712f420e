/*
 * Draws a peek in one of three ways: the glyph in the middle when there is none, plain blocks
 * through `PeekView` for prose, or numbered rows of code for lines. What doesn't fit is cut off at
 * the rounded border, and `PageFade` softens the foot unless only the glyph is there. The page
 * takes no touches itself.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Icon, type IconPair } from '@/foundation/icon';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { layoutDirection } from '@/platform/layout-direction';

import { CodeLine } from './code-line';
import { GUTTER_GAP, PAD_TOP, PAD_X, ROW } from './measures';
import { PageFade } from './page-fade';
import type { Peek } from './peek';
import { PeekView } from './peek-view';

interface Props {
  /**
   * `usePeek` gives null both while a peek is on its way and when there is none, so the glyph
   * stands for both.
   */
  peek: Peek | null;
  /** Takes the place of a peek that isn't there. */
  glyph: IconPair;
  /** Of the corners. */
  radius: number;
  /**
   * The contents are positioned absolutely and lend the page no height, so its size has to come
   * from here or from the parent.
   */
  style?: StyleProp<ViewStyle>;
}

/** A file's peek, drawn as a small page. */
export function PeekPage({ peek, glyph, radius, style }: Props) {
  const styles = useStyles();
  const { isDark } = useTheme();
  return (
    <View style={[styles.page, { borderRadius: radius }, style]}>
      {!peek && (
        <View style={styles.glyph}>
          <Icon {...glyph} size={28} ink="foregroundMuted" />
        </View>
      )}
      {peek?.kind === 'prose' && <PeekView peek={peek.blocks} />}
      {peek?.kind === 'lines' && (
        <View style={styles.lines}>
          {peek.lines.map((line, index) => (
            <View key={index} style={[styles.row, layoutDirection('ltr')]}>
              <CodeLine number={index + 1} text={line} language={peek.language} dark={isDark} />
            </View>
          ))}
        </View>
      )}
      <PageFade shown={peek !== null} />
    </View>
  );
}

/**
 * With rows of 18 points below a top of 10, the 14 lines that `linesOf` keeps at most reach down
 * to 262 points; a lower page cuts the rest.
 */
const useStyles = createThemedStyles((colors) => ({
  page: {
    pointerEvents: 'none',
    overflow: 'hidden',
    borderCurve: 'continuous',
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.hairline,
    backgroundColor: colors.sheetCard,
  },
  glyph: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  lines: { position: 'absolute', top: PAD_TOP, left: PAD_X - 6, right: PAD_X - 6 },
  row: { height: ROW, flexDirection: 'row', alignItems: 'center', gap: GUTTER_GAP },
}));
