import { useConvexAuth } from 'convex/react';
import { useEffect, useState } from 'react';

import { api } from '@/foundation/backend/api';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { record } from '@/foundation/readers';
import { isLockedStream } from '@/locked/locked-streams';
import { useLockedTurn, type LockedTurn } from '@/locked/locked-turns';
import type { AssistantMessage } from '@/message/message';
import { presentLiveReply, type StreamBody } from '@/message/present-reply';
import { isTerminal } from '@/message/questions';
import type { AssistantRow } from '@/thread-data/drawn-rows';
import { forgetShownText } from '@/thread-data/shown-text';

/** The body of a stream; "loading" until the first one has arrived, null when there is none to have. */
export function useStreamBody(streamId: string | null): StreamBody | 'loading' | null {
  const { isAuthenticated } = useConvexAuth();
  const answer = useLiveQuery(api.messages.getStreamBody, streamId === null ? null : { streamId });
  const [bodyOf] = useState(createBodyKeeper);
  const body = bodyOf(streamId, answer);
  return body === undefined ? (isAuthenticated ? 'loading' : null) : body;
}

/** Keeps the last body of a stream for as long as its subscription loads again. */
function createBodyKeeper() {
  let kept: { streamId: string; body: StreamBody | null } | null = null;
  return (streamId: string | null, answer: unknown) => {
    if (streamId === null || answer instanceof Error) return null;
    if (answer !== undefined) kept = { streamId, body: record(answer) };
    return kept?.streamId === streamId ? kept.body : undefined;
  };
}

/** The message of a row as it is by now, also while its reply is being written. */
export function useLiveReply({ message, streamId }: AssistantRow): AssistantMessage {
  const live = isTerminal(message.status) ? null : message;
  const isLocked = isLockedStream(streamId);
  const body = useStreamBody(live && !isLocked ? streamId : null);
  const turn = useLockedTurn(live && isLocked ? live.id : null);

  const liveId = live?.id;
  useEffect(() => (liveId === undefined ? undefined : () => forgetShownText(liveId)), [liveId]);

  if (!live) return message;
  if (isLocked) return turn ? presentLockedTurn(live, turn) : live;
  return presentLiveReply(live, body === 'loading' ? undefined : (body ?? undefined));
}

function presentLockedTurn(message: AssistantMessage, { text: written, reasoning, started }: LockedTurn) {
  const thought = { kind: 'thought', durationMs: 0, text: reasoning, contentOffset: 0 } as const;
  const thinking = reasoning
    ? { ...message, phases: [started ? thought : { ...thought, pending: true as const }] }
    : message;
  return presentLiveReply(thinking, { text: written, status: 'streaming' });
}
