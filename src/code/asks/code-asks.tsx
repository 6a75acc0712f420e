import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Collapsible } from '@/controls/collapsible';
import { spacing } from '@/foundation/theme/tokens';

import type { CodeAsk } from './code-ask';
import { CodeAskCard } from './code-ask-card';
import { useCodeAsks } from './use-code-asks';

/** So many asks at most fold away at the same time. */
const MOST_LEAVING = 4;

interface Shown {
  /** The thread's whole list, which they were taken from. */
  of: readonly CodeAsk[];
  current: readonly CodeAsk[];
  leaving: readonly CodeAsk[];
}

/** Keeps the asks that have just gone, so that they can fold away. */
export function nextShown({ current: before, leaving }: Shown, asks: readonly CodeAsk[]): Shown {
  // Questions are answered above the message field.
  const current = asks.filter(({ kind }) => kind !== 'question');
  const isCurrent = ({ id }: CodeAsk) => current.some((ask) => ask.id === id);
  const gone = [...leaving, ...before].filter((ask) => !isCurrent(ask));
  return { of: asks, current, leaving: gone.slice(-MOST_LEAVING) };
}

const NONE: Shown = { of: [], current: [], leaving: [] };

/** What the code sessions of a thread want to be allowed or told, at the end of its messages. */
export const CodeAsks = memo(function CodeAsks({ threadId }: { threadId: string | null }) {
  const asks = useCodeAsks(threadId);
  const [shown, setShown] = useState(() => nextShown(NONE, asks));
  if (shown.of !== asks) setShown(nextShown(shown, asks));
  const { current, leaving } = shown;

  // The space above a card folds away with it.
  const draw = (ask: CodeAsk, open: boolean) => (
    <Collapsible key={ask.id} open={open}>
      <View style={styles.ask}>
        <CodeAskCard ask={ask} threadId={threadId} leaving={!open} />
      </View>
    </Collapsible>
  );
  return [...leaving.map((ask) => draw(ask, false)), ...current.map((ask) => draw(ask, true))];
});

const styles = StyleSheet.create({ ask: { paddingTop: spacing.lg } });
