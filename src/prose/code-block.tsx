import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { SideScroll } from '@/controls/side-scroll';
import { Surface } from '@/controls/surface';
import { useTheme } from '@/foundation/theme/theme';
import { layoutDirection } from '@/platform/layout-direction';

import { CodeCopy } from './code-copy';
import { codePalette, type Run } from './highlight';
import type { Spans } from './highlight-jobs';
import { useInk } from './inks';
import { PlainDiff } from './mono-text';
import { SelectableText } from './selectable-text';
import { DENSE_SCALE, shape } from './text-shapes';
import { useCodeRuns } from './use-code-runs';
import { useHighlights } from './use-highlights';

interface Props {
  code: string;
  /** What stands after the opening fence. */
  lang?: string;
  /** The block will not change any more. */
  settled: boolean;
  /** Pull-request text: the full highlighter colours it, and diffs stay plain. */
  codeAnswer?: boolean;
}

/** Code with its language, a copy button and colours. */
export const CodeBlock = memo(function CodeBlock({ code: source, lang, settled, codeAnswer = false }: Props) {
  const { scheme } = useTheme();
  const ink = useInk();
  const code = source.replace(/(?<![\r\n])[\r\n]+$/, '');
  const label = lang?.trim().split(/\s/)[0] ?? '';
  const isDiff = codeAnswer && /^(diff|patch)$/i.test(label);

  const spans = useHighlights(code, codeAnswer && !isDiff ? label : '', scheme, settled);
  const runs = useCodeRuns(code, lang, settled, !spans && !isDiff && (settled || codeAnswer));
  const text = code || ' ';

  return (
    <Surface style={layoutDirection('ltr')}>
      <View style={styles.header}>
        <Text selectable={false} numberOfLines={1} maxFontSizeMultiplier={DENSE_SCALE} style={[styles.label, ink.muted]}>
          {label}
        </Text>
        <CodeCopy code={code} />
      </View>
      <SideScroll style={styles.body}>
        {isDiff ? (
          <PlainDiff text={text} />
        ) : (
          <SelectableText scale={DENSE_SCALE} style={[shape.code, ink.text]}>
            {spans ? (
              <ColouredSpans text={text} spans={spans} />
            ) : runs ? (
              <ColouredRuns runs={runs} palette={codeAnswer ? codePalette[scheme] : null} />
            ) : (
              text
            )}
          </SelectableText>
        )}
      </SideScroll>
    </Surface>
  );
});

function ColouredSpans({ text, spans }: { text: string; spans: Spans }) {
  return spans.map(([end, color], index) => (
    <Text key={index} style={{ color }}>
      {text.slice(spans[index - 1]?.[0] ?? 0, end)}
    </Text>
  ));
}

interface RunsProps {
  runs: readonly Run[];
  /** Without one the runs take the inks of the prose. */
  palette: (typeof codePalette)['light'] | null;
}

export function ColouredRuns({ runs, palette }: RunsProps) {
  const ink = useInk();
  return runs.map(({ text, tone }, index) =>
    tone ? (
      <Text key={index} style={[TONE_SHAPES[tone], palette ? { color: palette[tone] } : ink[tone]]}>
        {text}
      </Text>
    ) : (
      text
    ),
  );
}

const TONE_SHAPES = {
  keyword: shape.keyword,
  type: shape.type,
  comment: shape.comment,
  string: undefined,
  number: undefined,
  variable: undefined,
};

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', paddingLeft: 16, paddingRight: 6, paddingTop: 4 },
  label: { flex: 1, fontSize: 13, fontWeight: '500' },
  body: { paddingHorizontal: 16, paddingTop: 4, paddingBottom: 14 },
});
