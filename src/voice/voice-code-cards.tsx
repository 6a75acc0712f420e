import { Fragment, useMemo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { CodeAskCard } from '@/code/asks/code-ask-card';
import { useCodeAsks } from '@/code/asks/use-code-asks';
import { CodeSessionCard } from '@/code/sessions/code-session-card';
import { CodeSessionGroup } from '@/code/sessions/code-session-group';
import { OPEN_CARD_MAX_WIDTH } from '@/controls/open-card';
import { pullKey, type PullCard } from '@/message/pull-card';
import { KeyboardScrollView } from '@/platform/keyboard-scroll-view';

import type { VoiceCodeCards as Cards } from './use-voice-code-cards';

const MARGIN = 16;

interface Props {
  cards: Cards;
  /** Draws the face of a pull request, which calls `open` when it is pressed. */
  drawPull: (pull: PullCard, open: () => void) => ReactNode;
  onOpenPull: (pull: PullCard) => void;
  /** Told how high all cards are together. */
  onHeight: (height: number) => void;
}

/** The code sessions of a call, what they ask, and their pull requests. */
export function VoiceCodeCards({ cards: { threadId, taskIds, pulls }, drawPull, onOpenPull, onHeight }: Props) {
  const asks = useCodeAsks(threadId).filter(({ taskId }) => taskIds.includes(taskId));
  const phases = useMemo(() => taskIds.map((taskId) => ({ taskId })), [taskIds]);
  const [only] = phases;
  return (
    <KeyboardScrollView
      keyboardGap={MARGIN}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      onContentSizeChange={(_, height) => onHeight(Math.ceil(height))}
      contentContainerStyle={styles.content}
    >
      <View style={styles.column}>
        {phases.length > 1 ? (
          <CodeSessionGroup phases={phases} threadId={null} />
        ) : (
          only && <CodeSessionCard key={only.taskId} phase={only} />
        )}
        {asks.map((ask) => (
          <CodeAskCard key={ask.id} ask={ask} threadId={threadId} />
        ))}
        {pulls.map((pull) => (
          <Fragment key={pullKey(pull)}>{drawPull(pull, () => onOpenPull(pull))}</Fragment>
        ))}
      </View>
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', padding: MARGIN },
  column: { width: '100%', maxWidth: OPEN_CARD_MAX_WIDTH, gap: 12 },
});
