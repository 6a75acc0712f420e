import type { ReactElement } from 'react';
import { Text, View } from 'react-native';

import { changedFiles } from '@/message/steps/changed-files';
import { memoryFact } from '@/message/steps/memory';
import type { Step } from '@/code/step-words/step';
import type { PhaseOf } from '@/message/phases';

import { CommandDetail, hasCommandDetail } from './command-detail';
import { useDetailStyles } from './detail-styles';
import { FileChangeDetail } from './file-change-detail';
import { PythonDetail } from './python-detail';

/** What a step shows when it is opened. Null for one that can't be. */
export function stepDetail(step: Step): ReactElement | null {
  switch (step.kind) {
    case 'thought':
      return step.text ? <Words text={step.text} /> : null;
    case 'memory': {
      const fact = memoryFact(step);
      return fact ? <Words text={fact} /> : null;
    }
    case 'calc': {
      const items = step.items ?? [step];
      return items.some(({ expression, error }) => expression || error) ? <Calculations items={items} /> : null;
    }
    case 'python':
      return step.runId || step.error ? <PythonDetail phase={step} /> : null;
    case 'command':
      return hasCommandDetail(step) ? <CommandDetail phase={step} /> : null;
    case 'fileChange':
      return changedFiles(step).length > 0 ? <FileChangeDetail phase={step} /> : null;
    default:
      return null;
  }
}

function Words({ text }: { text: string }) {
  const styles = useDetailStyles();
  return (
    <Text selectable style={[styles.note, styles.words]}>
      {text}
    </Text>
  );
}

type Calculation = Pick<PhaseOf<'calc'>, 'label' | 'expression' | 'result' | 'error'>;

function Calculations({ items }: { items: readonly Calculation[] }) {
  const styles = useDetailStyles();
  return (
    <View>
      {items.map(({ label, expression = '', result, error }, index) => (
        <Text key={index} selectable style={styles.calculation}>
          {label && items.length > 1 ? `${label}: ` : ''}
          {expression}{' '}
          {(error || result) && <Text style={styles.result}>{error ? 'couldn’t be computed' : `= ${result}`}</Text>}
        </Text>
      ))}
    </View>
  );
}
