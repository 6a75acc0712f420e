import { useConvex, useConvexAuth, type ConvexReactClient } from 'convex/react';
import { useEffect, useMemo, useState } from 'react';

import { api } from '@/foundation/backend/api';
import { record } from '@/foundation/readers';
import { useStore } from '@/foundation/store';
import { isLockedStream } from '@/locked/locked-streams';
import { lockedTurnOf, subscribeToLockedTurns } from '@/locked/locked-turns';
import type { AssistantMessage } from '@/message/message';
import { presentLiveReply, type StreamBody } from '@/message/present-reply';
import { isTerminal } from '@/message/questions';
import type { AssistantRow } from '@/thread-data/drawn-rows';
import { forgetShownText } from '@/thread-data/shown-text';

import { createThoughtKeeper } from './locked-thought';

/**
 * The body of a stream; "loading" until the first one has arrived, null when there is none to have. Text that `takes`
 * accepts draws nothing: it is there with the next drawing.
 */
export function useStreamBody(streamId: string | null, takes?: TakesText): StreamBody | 'loading' | null {
  const { isAuthenticated } = useConvexAuth();
  const client = useConvex();
  const followedId = isAuthenticated ? streamId : null;
  const stream = useMemo(() => (followedId === null ? NO_STREAM : followStream(client, followedId, takes)), [client, followedId, takes]);
  const answer = useStore(stream);
  const [bodyOf] = useState(createBodyKeeper);
  const body = bodyOf(streamId, answer);
  return body === undefined ? (isAuthenticated ? 'loading' : null) : body;
}

type TakesText = (text: string) => boolean;

const NO_STREAM = { get: () => undefined, subscribe: () => () => {} };

/** Follows what grows. A change that `takes` accepts draws nothing. */
function followGrowth<T>(read: () => T, watch: (changed: () => void) => () => void, takes: (next: T, former: T) => boolean) {
  let held = read();
  return {
    get: () => held,
    subscribe(draw: () => void) {
      held = read();
      return watch(() => {
        const former = held;
        held = read();
        if (held !== former && !takes(held, former)) draw();
      });
    },
  };
}

function followStream(client: ConvexReactClient, streamId: string, takes: TakesText = () => false) {
  const watch = client.watchQuery(api.messages.getStreamBody, { streamId });
  const read = (): StreamBody | null | undefined => {
    try {
      const answer: unknown = watch.localQueryResult();
      return answer === undefined ? undefined : record(answer);
    } catch {
      return null;
    }
  };
  return followGrowth(read, (changed) => watch.onUpdate(changed), (body) => takes(body?.text ?? ''));
}

const followTurn = (replyId: string, takes: TakesText = () => false) =>
  followGrowth(
    () => lockedTurnOf(replyId),
    subscribeToLockedTurns,
    (turn, former) => turn !== undefined && turn.started === former?.started && turn.reasoning === former.reasoning && takes(turn.text),
  );

/** Keeps the last body of a stream for as long as its subscription loads again. */
function createBodyKeeper() {
  let kept: { streamId: string; body: StreamBody | null } | null = null;
  return (streamId: string | null, answer: StreamBody | null | undefined) => {
    if (streamId === null) return null;
    if (answer !== undefined) kept = { streamId, body: answer };
    return kept?.streamId === streamId ? kept.body : undefined;
  };
}

/** The message of a row as it is by now, also while its reply is being written. */
export function useLiveReply({ message, streamId }: AssistantRow, takes?: TakesText): AssistantMessage {
  const live = isTerminal(message.status) ? null : message;
  const isLocked = isLockedStream(streamId);
  const body = useStreamBody(live && !isLocked ? streamId : null, takes);
  // Another device may have stopped it, which doesn't have its words.
  const isUnstored = isLocked && (live !== null || message.content === '');
  const turnId = isUnstored ? message.id : null;
  const turn = useStore(useMemo(() => (turnId === null ? NO_STREAM : followTurn(turnId, takes)), [turnId, takes]));
  const [thoughtOf] = useState(createThoughtKeeper);
  const phases = thoughtOf(live !== null, turn);

  const liveId = live?.id;
  useEffect(() => (liveId === undefined ? undefined : () => forgetShownText(liveId)), [liveId]);

  const withThought = phases ? { ...message, phases } : message;
  if (!live) return isUnstored && turn ? { ...withThought, content: turn.text } : withThought;
  if (isLocked) return turn ? presentLiveReply(withThought, { text: turn.text, status: 'streaming' }) : live;
  return presentLiveReply(live, body === 'loading' ? undefined : (body ?? undefined));
}
