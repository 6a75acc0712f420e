/*
 * Lists the path of each file in a file change step, with its line counts beside it, and puts the
 * patch below when there is one. The rows come from changedFiles and are keyed by path, so a path
 * should occur once in a step.
 */
import { StyleSheet, Text, View } from 'react-native';

import { changedFiles, lineCounts } from '@/message/steps/changed-files';
import type { FileChangeStep } from '@/code/step-words/step';
import { createThemedStyles } from '@/foundation/theme/theme';
import { EndText } from '@/platform/end-text';
import { MONO } from '@/foundation/theme/mono';
import { DENSE_SCALE } from '@/prose/text-shapes';

import { MonoBlock } from './mono-block';

/** The files that a step changed. */
export function FileChangeDetail({ phase }: { phase: FileChangeStep }) {
  const styles = useStyles();
  return (
    <View style={layout.list}>
      {changedFiles(phase).map((file) => {
        // May be empty for a file, whose row then shows the path alone.
        const counts = lineCounts(file);
        return (
          <View key={file.path} style={layout.row}>
            <EndText selectable maxFontSizeMultiplier={DENSE_SCALE} style={styles.path}>
              {file.path}
            </EndText>
            {counts && (
              <Text maxFontSizeMultiplier={DENSE_SCALE} style={styles.counts}>
                {counts}
              </Text>
            )}
          </View>
        );
      })}
      {phase.patch && <MonoBlock text={phase.patch} diff />}
    </View>
  );
}

const layout = StyleSheet.create({
  list: { paddingVertical: 4 },
  row: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
});

/**
 * Shared by path and counts, so that both have the same font and line height.
 */
const line = { fontFamily: MONO, fontSize: 12.5, lineHeight: 24 };

/**
 * The path may shrink below its natural width while the counts keep theirs, so a long path cannot
 * push the numbers out.
 */
const useStyles = createThemedStyles((colors) => ({
  path: { ...line, flexShrink: 1, minWidth: 0, color: colors.foregroundSoft },
  counts: { ...line, flexShrink: 0, fontVariant: ['tabular-nums'], color: colors.foregroundMuted },
}));
