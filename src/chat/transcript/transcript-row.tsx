import { useConvex } from 'convex/react';
import { memo, useContext, useLayoutEffect, useReducer, useRef, useState } from 'react';
import type { HostInstance, View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

import { FlyingRow } from '@/chat/flights/flying-row';
import { peekFlight } from '@/flights/flights';
import { RowNearContext } from '@/foundation/visibility';
import { LockedThreadContext } from '@/locked/locked-thread-context';
import { MessageMeasuresContext, useMeasuresFor } from '@/media/message-measures';
import { isTerminal } from '@/message/questions';
import { ChatScrollRow, type RowLayout } from '@/platform/chat-scroll-view';
import { useSteadyCallback } from '@/platform/steady-callback';
import { rectInNow } from '@/platform/view-rects';
import { RowLeadContext } from '@/reply/questions-context';
import { useTranscriptHost } from '@/reply/transcript-host';
import { isNear, useNear } from '@/reply/viewport';
import { isFromUser, isReply } from '@/thread-data/drawn-rows';
import { plainMutation } from '@/thread-data/plain-calls';

import { ReplyRow } from './reply-row';
import { RowBoundary } from './row-boundary';
import type { PlannedRow } from './transcript-plan';
import { UserMessage } from './user-message';

interface Props extends Omit<PlannedRow, 'kind' | 'anchors'> {
  threadId: string | null;
  /** Hears where the row stands in the content, or the message without a row whose place is in it. */
  onPlaced: (key: string, y: number) => void;
}

/** One message of a transcript. */
export const TranscriptRow = memo(function TranscriptRow({ row, threadId, leadFor, onPlaced, ...plan }: Props) {
  const [fresh] = useState(plan.fresh);
  const [flight] = useState(() => (isFromUser(row) ? peekFlight(row.key) : null));
  const { near, place, lead, view } = usePlace(row.key, leadFor, onPlaced);
  const measures = useRowMeasures(row, threadId);

  const draw = (progress: SharedValue<number> | null) => (
    <RowBoundary settled={isReply(row) && isTerminal(row.message.status)}>
      {isFromUser(row) && <UserMessage row={row} threadId={threadId} filesOnly={plan.filesOnly} flight={progress} />}
      {isReply(row) && (
        <ReplyRow
          row={row}
          threadId={threadId}
          latest={plan.latest}
          fresh={fresh}
          answers={plan.answers}
          carriedOn={plan.carriedOn}
        />
      )}
    </RowBoundary>
  );

  return (
    <MessageMeasuresContext value={measures}>
      <RowNearContext value={near}>
        <RowLeadContext value={lead}>
          {flight ? (
            <FlyingRow flight={flight} onLayout={place} draw={draw} />
          ) : (
            <ChatScrollRow ref={view} onLayout={place}>
              {draw(null)}
            </ChatScrollRow>
          )}
        </RowLeadContext>
      </RowNearContext>
    </MessageMeasuresContext>
  );
});

function useRowMeasures({ message, pending }: PlannedRow['row'], threadId: string | null) {
  const { id, sealed, pictures } = message;
  const client = useConvex();
  return useMeasuresFor({
    threadId,
    messageId: id,
    edition: message.role === 'assistant' ? message.edition : undefined,
    pending: pending !== undefined,
    sealed,
    locked: useContext(LockedThreadContext),
    pictures,
    cards: message.role === 'assistant' ? message.cards : undefined,
    send: (mutation, args) => plainMutation(client, threadId, mutation, args),
  });
}

/** Follows where a row stands, and whether that is near. */
function usePlace(key: string, leadFor: string | null, onPlaced: Props['onPlaced']) {
  const { viewport } = useTranscriptHost();
  const view = useRef<View>(null);
  const leader = useRef<HostInstance>(null);
  const layout = useRef<RowLayout>(null);
  const near = useNear(viewport, layout);
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);

  const tell = () => {
    if (!layout.current) return;
    const { y } = layout.current;
    if (leadFor === null) return onPlaced(key, y);
    const within = leader.current && view.current && rectInNow(leader.current, view.current);
    if (within) onPlaced(leadFor, y + within.y);
  };
  const tellLead = useSteadyCallback(tell);
  useLayoutEffect(() => {
    // Later changes are told with the layout.
    if (leadFor !== null) tellLead();
  }, [leadFor, tellLead]);

  const place = (next: RowLayout) => {
    const wasNear = isNear(layout.current, viewport.get());
    layout.current = next;
    if (isNear(next, viewport.get()) !== wasNear) drawAgain();
    tell();
  };
  const [lead] = useState(() => (element: HostInstance | null) => {
    leader.current = element;
  });
  return { near, place, lead, view };
}
