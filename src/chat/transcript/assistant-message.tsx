import IconPlayerStopFilled from '@tabler/icons-react-native/IconPlayerStopFilled';
import { memo, useContext, useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { LayoutAnimationConfig } from 'react-native-reanimated';

import { useLiveReply } from '@/chat/live-reply';
import { useReplyActions } from '@/thread-data/use-reply-actions';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { Arriving } from '@/reply/arriving';
import { ReplyBody } from '@/reply/reply-body';
import { ReplyError } from '@/reply/reply-error';
import { createRevealClock } from '@/reply/reveal-clock';
import { useShownReply } from '@/reply/shown-reply';
import { TranscriptHostContext } from '@/reply/transcript-host';
import type { AssistantRow } from '@/thread-data/drawn-rows';

import { LockedLine } from './locked-line';
import { ReplyActionRow } from './reply-action-row';
import { useToldReply } from './use-told-reply';

export interface AssistantMessageProps {
  row: AssistantRow;
  threadId: string | null;
  /** It is the thread's last reply. */
  latest: boolean;
  /** It came while the transcript was open. */
  fresh: boolean;
  /** Another reply goes on under it. */
  carriedOn: boolean;
}

/** A reply, also while it is written. The boxes around it are left alone as it grows. */
export const AssistantMessage = memo(function AssistantMessage(props: AssistantMessageProps) {
  if (props.row.message.sealed) return <LockedLine />;
  return (
    <LayoutAnimationConfig skipEntering={!props.fresh}>
      <View>
        <OpenReply {...props} />
      </View>
    </LayoutAnimationConfig>
  );
});

function OpenReply({ row, threadId, latest, fresh, carriedOn }: AssistantMessageProps) {
  const styles = useStyles();
  const [clock] = useState(createRevealClock);
  const message = useLiveReply(row, clock.takes);
  const { carryOn } = useReplyActions(threadId);
  const { text, phases, arriving, writing, caughtUp, pace } = useShownReply(message, clock, fresh);
  const { id, status, content, durationMs } = message;
  useFinishReport(row.key, arriving, status);
  const isFollowed = useToldReply(message, arriving);

  return (
    <>
      <ReplyBody
        messageId={id}
        edition={message.edition}
        threadId={threadId}
        content={text}
        phases={phases}
        live={arriving}
        writing={writing}
        caughtUp={caughtUp}
        pace={pace}
        status={status}
        durationMs={durationMs}
      />
      {status === 'error' && (
        <Arriving style={phases.length > 0 && styles.errorBelow}>
          <ReplyError isNews={isFollowed} content={content} onRetry={threadId === null ? undefined : () => void carryOn(id)} />
        </Arriving>
      )}
      {status === 'stopped' && (
        <Arriving style={styles.stopped}>
          <Icon sf="stop.fill" fallback={IconPlayerStopFilled} size={10} ink="foregroundMuted" />
          <Text style={styles.stoppedWord}>Stopped</Text>
        </Arriving>
      )}
      {carriedOn && <Arriving style={styles.divider} />}
      {!arriving && status !== 'error' && !carriedOn && (
        <Arriving style={styles.actions}>
          <ReplyActionRow message={message} threadId={threadId} latest={latest} />
        </Arriving>
      )}
    </>
  );
}

/** Tells the transcript when a complete reply has been shown to its end. */
function useFinishReport(key: string, arriving: boolean, status: string | undefined) {
  const host = useContext(TranscriptHostContext);
  const wasArriving = useRef(false);
  useEffect(() => {
    if (wasArriving.current && !arriving && status === 'complete') host?.replyFinished(key);
    wasArriving.current = arriving;
  });
}

const useStyles = createThemedStyles((colors) => ({
  errorBelow: { marginTop: spacing.md },
  stopped: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs + 2, marginTop: spacing.sm },
  stoppedWord: { ...typography.footnote, color: colors.foregroundMuted },
  divider: { height: 1, marginTop: spacing.md, backgroundColor: colors.replyDivider },
  actions: { marginTop: spacing.xs },
}));
