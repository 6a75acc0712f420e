/*
 * Draws the comparison as rows of flex cells, not as a real table, so the columns line up only
 * because the heading row and the body rows share the same cell styles. The window's width,
 * weighed against the text size, picks one of two layouts: the label beside its two cells, or on a
 * line of its own above them. Each value goes through `Cell`, which shows words or a mark.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconMinus from '@tabler/icons-react-native/IconMinus';
import { Fragment } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';
import { saidAs } from '@/platform/said-as';

import type { ComparisonCell, ComparisonRow } from '../plans/comparison';

/**
 * Each row draws exactly two cells, `tolvi` and then `paid`, so `columns` needs two headings in
 * that order. Headings and row labels also serve as React keys and must not repeat.
 */
interface ComparisonTableProps {
  columns: readonly string[];
  rows: readonly ComparisonRow[];
}

/** In a narrower window, at the usual text size, three columns would break their words. */
const LEAST_WIDTH = 300;

/** What the plan without charge includes, beside what the paid ones do. */
export function ComparisonTable({ columns, rows }: ComparisonTableProps) {
  const styles = useStyles();
  const { width, fontScale } = useWindowDimensions();
  // Larger text counts as a narrower window: 390 wide at a font scale of 1.5 gives 260, under 300,
  // so labels move to their own line; at 1.2 it gives 325 and they stay beside the cells.
  const isNarrow = width / fontScale < LEAST_WIDTH;
  return (
    <View style={styles.panel}>
      <View style={styles.row}>
        {!isNarrow && <View style={styles.label} />}
        {columns.map((column) => (
          <Text key={column} style={[styles.cell, styles.column]}>
            {column}
          </Text>
        ))}
      </View>
      {rows.map(({ label, tolvi, paid }) => (
        <Fragment key={label}>
          <View style={styles.rule} />
          <View style={styles.row}>
            <Text style={[isNarrow ? styles.ownLine : styles.label, styles.labelWords]}>{label}</Text>
            <Cell cell={tolvi} />
            <Cell cell={paid} />
          </View>
        </Fragment>
      ))}
    </View>
  );
}

function Cell({ cell }: { cell: ComparisonCell }) {
  const styles = useStyles();
  // The presence of the `text` key decides, not its value, so an empty text is still drawn as text
  // and not as a mark.
  if ('text' in cell) return <Text style={[styles.cell, styles.text]}>{cell.text}</Text>;
  return (
    <View {...saidAs(cell.included ? 'Included' : 'Not included')} style={styles.cell}>
      {cell.included ? (
        <Icon sf="checkmark" fallback={IconCheck} size={16} weight="semibold" ink="foreground" />
      ) : (
        <Icon sf="minus" fallback={IconMinus} size={16} ink="foregroundMuted" />
      )}
    </View>
  );
}

/**
 * `ownLine` works only together with `flexWrap` on the row: at full width it fills the first line
 * and pushes both cells to the next. The heading row's empty spacer uses `label` too, so its 1.1
 * share must stay the same for both.
 */
const useStyles = createThemedStyles((colors) => ({
  panel: {
    paddingHorizontal: 14,
    paddingVertical: spacing.xs,
    borderRadius: radius.panel,
    borderCurve: 'continuous',
    backgroundColor: colors.sheetCard,
  },
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 40,
    paddingVertical: spacing.sm,
  },
  rule: { height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
  label: { flex: 1.1, minWidth: 0 },
  ownLine: { width: '100%' },
  labelWords: { ...typography.subtitle, color: colors.foreground },
  cell: { flex: 1, minWidth: 0 },
  column: { ...typography.footnote, fontWeight: '600', color: colors.foregroundMuted },
  text: { ...typography.footnote, color: colors.foregroundSoft },
}));
