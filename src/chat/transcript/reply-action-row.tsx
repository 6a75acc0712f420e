import IconRefresh from '@tabler/icons-react-native/IconRefresh';
import { useConvex } from 'convex/react';
import { memo, useContext } from 'react';
import { StyleSheet, View } from 'react-native';

import { plainReply } from '@/blocks/copy-text';
import { ICON_BUTTON, ICON_GLYPH, IconButton } from '@/controls/icon-button';
import { LockedThreadContext } from '@/locked/locked-thread-context';
import type { AssistantMessage } from '@/message/message';
import { holdTouchesHere } from '@/platform/taps';
import { CheckpointMenu } from '@/reply/checkpoint-menu';
import { StatsLine } from '@/reply/stats/stats-line';
import { TranscriptHostContext } from '@/reply/transcript-host';
import { cachedRows } from '@/thread-data/cached-rows';
import { useReplyActions } from '@/thread-data/use-reply-actions';

import { CopyButton } from './copy-button';
import { rollBackWithEdits } from './use-editing';

const RETRY = { sf: 'arrow.clockwise', fallback: IconRefresh } as const;

interface Props {
  message: AssistantMessage;
  threadId: string | null;
  latest: boolean;
}

/** What can be done with a finished reply. */
export const ReplyActionRow = memo(function ReplyActionRow({ message, threadId, latest }: Props) {
  const { id, content, outputTokens, durationMs, usageCost } = message;
  const isLocked = useContext(LockedThreadContext);
  const { retry, branch, rollback } = useReplyActions(threadId);
  const client = useConvex();
  const host = useContext(TranscriptHostContext);
  const pressRollback = (thread: string) =>
    void rollBackWithEdits(thread, () => rollback(id), () => cachedRows(client, thread));
  const pressRetry = () => {
    // The reply goes, and the next one moves up with its own buttons: the second tap of two would hit them.
    holdTouchesHere();
    host?.showTurnOf(id);
    void retry(id);
  };
  return (
    <View style={styles.row}>
      {content !== '' && <CopyButton getText={() => plainReply(content)} />}
      {threadId !== null && (
        <>
          <IconButton icon={RETRY} label="Retry" onPress={pressRetry} />
          <CheckpointMenu
            onBranch={isLocked ? undefined : () => void branch(id)}
            onRollback={latest ? undefined : () => pressRollback(threadId)}
          />
        </>
      )}
      <StatsLine outputTokens={outputTokens} durationMs={durationMs} usageCost={usageCost} />
    </View>
  );
});

const styles = StyleSheet.create({
  // The first glyph stands in line with the text.
  row: { flexDirection: 'row', alignItems: 'center', minHeight: ICON_BUTTON, marginLeft: -(ICON_BUTTON - ICON_GLYPH) / 2 },
});
