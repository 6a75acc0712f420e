import { StyleSheet, View } from 'react-native';

import { Unfold } from '@/controls/collapsible';
import { STEP_ROW_BLEED } from '@/controls/step/step-line';
import type { Phase } from '@/message/phases';

import { ROW_GAP } from '../reply-parts';
import { StepRow } from './step-row';
import { WindowedRows } from './windowed-rows';

interface StackRowsProps {
  phases: readonly Phase[];
  told: boolean;
  /** How many steps there were when the list was opened while it grew. Those that follow unfold. */
  openedWith: number | null;
}

/** All steps of a run, one a row. */
export function StackRows({ phases, told, openedWith }: StackRowsProps) {
  const row = (phase: Phase | undefined) => (
    <View style={styles.row}>{phase && <StepRow phase={phase} told={told} />}</View>
  );
  if (openedWith === null) return <WindowedRows count={phases.length} row={(index) => row(phases[index])} />;
  return [
    ...phases.slice(0, openedWith).map((phase, index) => <View key={index}>{row(phase)}</View>),
    ...phases.slice(openedWith).map((phase, index) => (
      <Unfold key={openedWith + index} bleed={STEP_ROW_BLEED}>
        {row(phase)}
      </Unfold>
    )),
  ];
}

const styles = StyleSheet.create({ row: { paddingVertical: ROW_GAP / 2 } });
