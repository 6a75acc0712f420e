import { Text, type TextStyle } from 'react-native';

import { changedFiles } from '@/message/steps/changed-files';
import { codeCommand } from '@/message/steps/shell-command';
import type { FileChangeStep, Step } from '@/code/step-words/step';
import { STEP_TEXT_SCALE, stepLine } from '@/controls/step/step-line';
import { useStepStyles } from '@/controls/step/step-styles';
import { MONO } from '@/foundation/theme/mono';
import { LineCounts } from '@/pulls/line-counts';

/** What stands behind the label of a told step: the lines that it changed, or the command that it ran. */
export function StepTail({ phase }: { phase: Step }) {
  const styles = useStepStyles();
  if (phase.pending) return null;
  if (phase.kind === 'fileChange') return <LineCounts {...countsOf(phase)} />;
  const line = phase.kind === 'command' && codeCommand(phase.command).line;
  if (!line) return null;
  return (
    <Text {...stepLine.piece} maxFontSizeMultiplier={STEP_TEXT_SCALE} style={[styles.label, stepLine.commandTail, COMMAND]}>
      {line}
    </Text>
  );
}

export function hasStepTail(phase: Step): boolean {
  if (phase.pending) return false;
  if (phase.kind === 'command') return codeCommand(phase.command).line !== undefined;
  if (phase.kind !== 'fileChange') return false;
  const { added, removed } = countsOf(phase);
  return added > 0 || removed > 0;
}

function countsOf(phase: FileChangeStep) {
  const files = changedFiles(phase);
  const sum = (part: 'added' | 'removed') => files.reduce((total, file) => total + (file[part] ?? 0), 0);
  return { added: sum('added'), removed: sum('removed') };
}

const COMMAND: TextStyle = { fontFamily: MONO, fontSize: 12, opacity: 0.8 };
