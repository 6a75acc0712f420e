/*
 * Draws pairs of code lines as rows, with one cell each or two cells beside each other. CodeRows
 * builds the rows once, then places them straight in the block, where long text wraps, or in a
 * Strip that scrolls sideways. For the Strip, the block's measured width and a width estimated
 * from the shown text meet, and the larger one wins.
 */
import { memo, useState } from 'react';
import { Text, View } from 'react-native';

import { Strip } from '@/controls/strip';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { DENSE_SCALE, shape } from '@/prose/text-shapes';
import type { HunkLine } from '@/readers/contents';

import { useLineInks } from './line-inks';
import type { LinePair } from './line-sections';
import { MARKS, shownText } from './shown-line';

/** For rows that aren't wrapped: the width of a letter on both sides, and of their numbers. */
const LETTER = 22;
const NUMBERS = 160;
/**
 * Also keeps the estimate finite when there are no pairs, as Math.max of nothing is -Infinity.
 */
const FEWEST_LETTERS = 24;

interface Props {
  pairs: readonly LinePair[];
  heading?: string;
  /** Side by side; else each pair has only its left line. */
  split: boolean;
  wrap: boolean;
}

/** Lines each in a row of their own, which may wrap. */
export const CodeRows = memo(function CodeRows({ pairs, heading, split, wrap }: Props) {
  const styles = useStyles();
  // Stays 0 until the first layout, so the estimate from widthOf alone sets the Strip's width
  // until then.
  const [room, setRoom] = useState(0);
  // In a single column, a removed line has no new number and falls back to its old one. Split, the
  // left cell takes the old number and the right cell the new one.
  const rows = pairs.map(({ left, right }, index) => (
    <View key={index} style={styles.row}>
      <Cell line={left} number={split ? left?.before : (left?.after ?? left?.before)} />
      {split && (
        <>
          <View style={styles.divider} />
          <Cell line={right} number={right?.after ?? right?.before} />
        </>
      )}
    </View>
  ));
  return (
    <View style={styles.block} onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}>
      {heading ? (
        <Text numberOfLines={1} maxFontSizeMultiplier={DENSE_SCALE} style={styles.heading}>
          {heading}
        </Text>
      ) : null}
      {wrap ? (
        rows
      ) : (
        <Strip bounces={false} contentContainerStyle={{ minWidth: Math.max(room, widthOf(pairs)) }}>
          <View style={styles.wide}>{rows}</View>
        </Strip>
      )}
    </View>
  );
});

function widthOf(pairs: readonly LinePair[]): number {
  const lengths = pairs.flatMap(({ left, right }) => [left, right].map((line) => (line ? shownText(line.text).length : 0)));
  // A longest line of 10 letters counts as 24, which gives 24 * 22 + 160 = 688; one of 40 gives
  // 1040.
  return Math.max(FEWEST_LETTERS, ...lengths) * LETTER + NUMBERS;
}

function Cell({ line, number }: { line?: HunkLine; number?: number }) {
  const styles = useStyles();
  const inks = useLineInks();
  // The empty cell still takes its half of the row, so a line without a partner stays on its own
  // side.
  if (!line) return <View style={styles.cell} />;
  // Context lines have no tint, so the block's own ground shows through.
  const { ink, tint } = inks[line.kind];
  return (
    <View style={[styles.cell, { backgroundColor: tint }]}>
      <Text selectable={false} maxFontSizeMultiplier={DENSE_SCALE} style={[shape.code, styles.number, { color: ink }]}>
        {number}
        {MARKS[line.kind]}
      </Text>
      <Text selectable maxFontSizeMultiplier={DENSE_SCALE} style={[shape.code, styles.text]}>
        {shownText(line.text)}
      </Text>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  block: { backgroundColor: colors.sheetCard },
  heading: { ...typography.caption, color: colors.foregroundSoft, paddingHorizontal: 14, paddingVertical: 6 },
  wide: { flex: 1 },
  row: { flexDirection: 'row' },
  divider: { width: 1, backgroundColor: colors.border },
  cell: { flex: 1, minWidth: 0, flexDirection: 'row', gap: 8, paddingHorizontal: 6 },
  number: { minWidth: 35, fontSize: 11, textAlign: 'right', fontVariant: ['tabular-nums'] },
  text: { flex: 1, minWidth: 0, color: colors.foreground },
}));
