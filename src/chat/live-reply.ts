import { useConvexAuth } from 'convex/react';
import { useEffect, useState } from 'react';

import { api } from '@/foundation/backend/api';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { record } from '@/foundation/readers';
import { isLockedStream } from '@/locked/locked-streams';
import { useLockedTurn } from '@/locked/locked-turns';
import type { AssistantMessage } from '@/message/message';
import { presentLiveReply, type StreamBody } from '@/message/present-reply';
import { isTerminal } from '@/message/questions';
import type { AssistantRow } from '@/thread-data/drawn-rows';
import { forgetShownText } from '@/thread-data/shown-text';

import { createThoughtKeeper } from './locked-thought';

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
  const [thoughtOf] = useState(createThoughtKeeper);
  const phases = thoughtOf(live !== null, turn);

  const liveId = live?.id;
  useEffect(() => (liveId === undefined ? undefined : () => forgetShownText(liveId)), [liveId]);

  const withThought = phases ? { ...message, phases } : message;
  if (!live) return withThought;
  if (isLocked) return turn ? presentLiveReply(withThought, { text: turn.text, status: 'streaming' }) : live;
  return presentLiveReply(live, body === 'loading' ? undefined : (body ?? undefined));
}
