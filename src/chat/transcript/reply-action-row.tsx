import IconRefresh from '@tabler/icons-react-native/IconRefresh';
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
import { useReplyActions } from '@/thread-data/use-reply-actions';

import { CopyButton } from './copy-button';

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
  const host = useContext(TranscriptHostContext);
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
            onRollback={latest ? undefined : () => void rollback(id)}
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
