/*
 * Two live queries of a voice call are followed here: its pictures, and the code tasks that its
 * cards name. Picture answers are read into plain records and put in the shared store. For tasks
 * the watch has two layers: the list of ids decides which tasks are watched, and a change in
 * either layer leads to a new summary, handed on only if it differs from the last. Both watchers
 * subscribe first, then read once by hand, and return a function that ends their subscriptions.
 */
import type { ConvexReactClient } from 'convex/react';

import type { CallSessions } from '@/app-state/voice-call';
import { setCallPictures, type CallPicture } from '@/app-state/voice-call-pictures';
import { BUCKET_WORDS, bucketOf, sessionPreview, type Bucket } from '@/code/sessions/buckets';
import { toSession, type FollowedSession } from '@/code/sessions/code-session';
import { codeTasksApi } from '@/code/sessions/code-tasks-api';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { number, record, text } from '@/foundation/readers';
import { each } from '@/message/readers/tolerant';

import { voiceApi } from './voice-api';

type Client = Pick<ConvexReactClient, 'watchQuery'>;

/** Until the returned function is called. */
export function watchCallPictures(client: Client, sessionId: string): () => void {
  // An answer that is not an array, such as one that has yet to arrive, leaves the store as it
  // was.
  const read = () => {
    const answer = heldAnswer(client, voiceApi.pictures, { sessionId });
    if (Array.isArray(answer)) setCallPictures(each(answer, readCallPicture) ?? []);
  };
  const stop = client.watchQuery(voiceApi.pictures, { sessionId }).onUpdate(read);
  // `onUpdate` reports later changes, so an answer that the client already holds has to be read
  // here.
  read();
  return stop;
}

/**
 * An entry without a key gives undefined. A picture counts as ready only with a url: state "ready"
 * without one still reads as "painting". Missing sizes become 0.
 */
function readCallPicture(value: unknown): CallPicture | undefined {
  const fields = record(value);
  const key = text(fields?.key);
  if (!fields || !key) return undefined;
  const picture = { key, messageId: text(fields.messageId) ?? '', prompt: text(fields.prompt) };
  if (fields.state === 'failed') return { ...picture, state: 'failed' };
  const url = text(fields.url);
  if (fields.state !== 'ready' || !url) return { ...picture, state: 'painting' };
  return { ...picture, state: 'ready', url, width: number(fields.width) ?? 0, height: number(fields.height) ?? 0 };
}

/** Gives the code sessions of a call in short, whenever that has changed. */
export function watchCallSessions(
  client: Client,
  sessionId: string,
  onSummary: (summary: CallSessions | null) => void,
): () => void {
  // By task id. The summary takes the sessions in the order in which they were first followed, not
  // in that of the latest list.
  const followed = new Map<string, { read: () => FollowedSession; stop: () => void }>();
  // The last summary as JSON. It starts undefined, which no JSON text equals, so the first summary
  // is handed over even when it is null.
  let given: string | undefined;

  function publish() {
    const summary = callSessionSummary([...followed.values()].map(({ read }) => read()));
    const next = JSON.stringify(summary);
    if (next === given) return;
    given = next;
    onSummary(summary);
  }

  // Does not publish by itself; `update` does so once after all new tasks are followed.
  function follow(taskId: string) {
    const watch = client.watchQuery(codeTasksApi.get, { taskId });
    const read = () => {
      try {
        // Convex throws here when the query has failed. That becomes null, while undefined means
        // that no answer has come yet; `wordsOf` tells the two apart.
        const answer = watch.localQueryResult();
        return answer === undefined ? undefined : toSession(answer);
      } catch {
        return null;
      }
    };
    followed.set(taskId, { read, stop: watch.onUpdate(publish) });
  }

  function update() {
    const taskIds = each(record(heldAnswer(client, voiceApi.codeCards, { sessionId }))?.taskIds, text) ?? [];
    // A Map allows entries to be deleted while it is being walked. If no ids can be read, the list
    // counts as empty and all tasks are let go.
    for (const [taskId, { stop }] of followed) {
      if (taskIds.includes(taskId)) continue;
      stop();
      followed.delete(taskId);
    }
    // The check also keeps an id that is listed twice from being watched twice, which would lose
    // the first `stop`.
    for (const taskId of taskIds) if (!followed.has(taskId)) follow(taskId);
    publish();
  }

  const stopCards = client.watchQuery(voiceApi.codeCards, { sessionId }).onUpdate(update);
  update();
  return () => {
    stopCards();
    for (const { stop } of followed.values()) stop();
    followed.clear();
  };
}

/**
 * Symbol names by bucket. The Record type makes a new bucket without a symbol a type error.
 */
const GLYPHS: Record<Bucket, string> = {
  needs: 'questionmark.circle.fill',
  failed: 'exclamationmark.circle.fill',
  working: 'chevron.left.forwardslash.chevron.right',
  finished: 'checkmark.circle.fill',
  idle: 'stop.circle',
};

/**
 * With three sessions the text is "3 sessions · " and the preview's detail; with one it is "1
 * session · " and the words for its state. A preview without a state gets an empty state and the
 * ellipsis.
 */
export function callSessionSummary(sessions: readonly FollowedSession[]): CallSessions | null {
  const preview = sessionPreview(sessions);
  if (!preview) return null;
  const { title, detail, state } = preview;
  const count = sessions.length;
  return {
    preview: { title, detail, state: state ?? '' },
    activity: {
      count,
      glyph: state ? GLYPHS[bucketOf(state)] : 'ellipsis',
      text: count > 1 ? `${count} sessions · ${detail}` : `1 session · ${wordsOf(sessions[0])}`,
    },
  };
}

/**
 * "declined" is taken out before the buckets are asked, so it has words of its own.
 */
function wordsOf(session: FollowedSession): string {
  if (!session) return session === null ? 'Unavailable' : 'Loading…';
  return session.state === 'declined' ? 'Not started' : BUCKET_WORDS[bucketOf(session.state)];
}
