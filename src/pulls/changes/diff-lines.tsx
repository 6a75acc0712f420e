/*
 * Draws one section of unwrapped code: its heading, a gutter of numbers and the code beside it.
 * Neighbouring lines of one kind are joined into runs, and each run becomes one text of numbers
 * and one text of code. The gutter and code widths are computed here from column counts and given
 * to useLinesMove, which returns the frame that takes the finger and the style that shifts the
 * code. The shift itself lives in the offset passed in.
 */
import { memo, useMemo } from 'react';
import { Text, View } from 'react-native';
import Animated, { type SharedValue } from 'react-native-reanimated';

import { useTextScale } from '@/foundation/theme/text-scale';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { MonoText } from '@/prose/mono-text';
import { DENSE_SCALE, shape } from '@/prose/text-shapes';
import type { HunkLine } from '@/readers/contents';

import { useLineInks } from './line-inks';
import type { LineSection } from './line-sections';
import { useLinesMove } from './lines-move';
import { MARKS, shownText } from './shown-line';

/** The width of a column of code, in points. */
const COLUMN = 8.5;

interface Props {
  section: LineSection;
  widest: number;
  digits: number;
  offset: SharedValue<number>;
}

/** Lines that aren't wrapped move sideways, past their numbers. */
export const DiffLines = memo(function DiffLines({ section, widest, digits, offset }: Props) {
  const styles = useStyles();
  const inks = useLineInks();
  const scale = useTextScale(DENSE_SCALE);
  // Two columns beyond the digits hold the space and the mark. At scale 1, three digits need (3 +
  // 2) * 8.5 = 42.5, rounded up to 43, plus 16, so 59 points. One digit is given the room of two.
  const gutter = Math.ceil((Math.max(2, digits) + 2) * COLUMN * scale) + 16;
  // 80 columns at scale 1 give 680 + 24 = 704 points. Numbers and code are separate texts matched
  // only by their line feeds, so a width too small for the widest line could let it wrap and slip
  // out of step with the numbers.
  const width = Math.ceil(widest * COLUMN * scale) + 24;
  const runs = useMemo(() => runsOf(section.lines), [section]);
  const { frame, numbers, moved } = useLinesMove({ gutter, width, offset });

  return (
    <View style={styles.block}>
      {section.heading ? (
        <Text numberOfLines={1} maxFontSizeMultiplier={DENSE_SCALE} style={styles.heading}>
          {section.heading}
        </Text>
      ) : null}
      {frame(
        <View>
          {runs.map((lines, index) => {
            // A run has at least one line, as runsOf starts each with the line that opened it, and
            // the colours of that line hold for the whole run.
            const { ink, tint } = inks[lines[0]!.kind];
            return (
              <View key={index} style={styles.run}>
                <View style={[styles.gutter, numbers, { width: gutter }]}>
                  <Text
                    selectable={false}
                    maxFontSizeMultiplier={DENSE_SCALE}
                    style={[shape.code, styles.numbers, { color: ink, backgroundColor: tint }]}
                  >
                    {lines.map(({ kind, before, after }) => `${after ?? before} ${MARKS[kind]}`).join('\n')}
                  </Text>
                </View>
                <View style={[styles.window, { backgroundColor: tint }]}>
                  <Animated.View style={[{ width }, moved]}>
                    <MonoText text={lines.map(({ text }) => shownText(text)).join('\n')} />
                  </Animated.View>
                </View>
              </View>
            );
          })}
        </View>,
      )}
    </View>
  );
});

/** Lines of one kind that follow each other are drawn together, as every native text costs time. */
function runsOf(lines: readonly HunkLine[]): HunkLine[][] {
  const runs: HunkLine[][] = [];
  for (const line of lines) {
    const run = runs.at(-1);
    // Before the first line there is no run, so the comparison fails and a new one is begun. Kinds
    // context, added, added, removed make three runs, of 1, 2 and 1 lines.
    if (run?.[0]?.kind === line.kind) run.push(line);
    else runs.push([line]);
  }
  return runs;
}

const useStyles = createThemedStyles((colors) => ({
  block: { backgroundColor: colors.sheetCard, overflow: 'hidden' },
  heading: { ...typography.caption, color: colors.foregroundMuted, paddingHorizontal: 14, paddingVertical: 6 },
  run: { flexDirection: 'row' },
  gutter: { backgroundColor: colors.sheetCard },
  numbers: { textAlign: 'right', paddingRight: 8, fontVariant: ['tabular-nums'] },
  window: { flex: 1, minWidth: 0, overflow: 'hidden' },
}));
