import { createContext, useContext, type ReactNode } from 'react';
import { Text, View } from 'react-native';

import type { CommandStep } from '@/code/step-words/step';
import { STEP_TEXT_SCALE } from '@/controls/step/step-line';
import { CodeBlock } from '@/prose/code-block';

import { useDetailStyles } from './detail-styles';
import { MonoBlock } from './mono-block';

/** Given by a screen that can draw the output of a command by its id. */
export const CommandOutputContext = createContext<((outputItemId: string) => ReactNode) | null>(null);

export const hasCommandDetail = ({ command, outputItemId, output, exitCode }: CommandStep) =>
  Boolean(command || outputItemId || output?.trimEnd() || exitCode);

/** A command, what it printed, and its exit code when it failed. */
export function CommandDetail({ phase }: { phase: CommandStep }) {
  const { command, outputItemId, exitCode } = phase;
  const styles = useDetailStyles();
  const drawOutput = useContext(CommandOutputContext);
  const output = phase.output?.trimEnd();
  return (
    <View style={styles.parts}>
      {command && <CodeBlock code={command} lang="shell" settled />}
      {outputItemId && drawOutput ? drawOutput(outputItemId) : output && <MonoBlock text={output} />}
      {exitCode !== undefined && exitCode !== 0 && (
        <Text maxFontSizeMultiplier={STEP_TEXT_SCALE} style={styles.note}>
          Exit code {exitCode}
        </Text>
      )}
    </View>
  );
}
