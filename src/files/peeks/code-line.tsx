/*
 * Draws one line of a code preview: its number in a gutter of fixed width and its text in coloured
 * runs. codeRuns splits the text by tone, and codeInk turns each tone into a colour.
 */
import { memo, useMemo } from 'react';
import { StyleSheet, Text } from 'react-native';

import { MONO } from '@/foundation/theme/mono';
import { useColors } from '@/foundation/theme/theme';
import { unbroken } from '@/platform/styles';
import { codeRuns } from '@/prose/highlight';

import { codeInk } from './code-ink';
import { lineLanguage } from './line-language';
import { CODE_SIZE, GUTTER, NUMBER_SIZE } from './measures';

interface Props {
  /** Counted from 1. */
  number: number;
  text: string;
  language?: string;
  dark: boolean;
}

/** Width by size of a digit in the monospace faces. */
const DIGIT = 0.61;

/** A line of code and its number, side by side in a row that their owner lays out. */
export const CodeLine = memo(function CodeLine({ number, text, language, dark }: Props) {
  const { foregroundMuted } = useColors();
  // Empty text skips the highlighter. Colours are left out of the memo, so a change of theme
  // recolours the runs without splitting the line again.
  const runs = useMemo(() => (text ? codeRuns(text, lineLanguage(text, language), false) : null), [text, language]);
  // Shrinks long numbers to fit the gutter, with NUMBER_SIZE as the upper limit. Were the gutter
  // 24 wide, four digits would take 2.44 times the size, so it could be at most about 9.8.
  const numberSize = Math.min(NUMBER_SIZE, GUTTER / (DIGIT * String(number).length));
  // A fragment, so that both texts sit directly in the owner's row. Font scaling is held at 1, or
  // the number would outgrow the width worked out above.
  return (
    <>
      <Text numberOfLines={1} maxFontSizeMultiplier={1} style={[styles.number, { fontSize: numberSize, color: foregroundMuted }]}>
        {number}
      </Text>
      <Text numberOfLines={1} maxFontSizeMultiplier={1} style={[styles.code, unbroken, { color: codeInk(undefined, dark) }]}>
        {runs
          ? runs.map((run, index) => (
              <Text key={index} style={[{ color: codeInk(run.tone, dark) }, run.tone === 'keyword' && styles.keyword]}>
                {run.text}
              </Text>
            ))
          : text}
      </Text>
    </>
  );
});

const styles = StyleSheet.create({
  number: { width: GUTTER, textAlign: 'right', fontFamily: MONO, fontVariant: ['tabular-nums'], opacity: 0.7 },
  code: { flex: 1, minWidth: 0, fontFamily: MONO, fontSize: CODE_SIZE },
  keyword: { fontWeight: '600' },
});
