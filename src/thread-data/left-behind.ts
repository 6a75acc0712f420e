import type { ConvexReactClient } from 'convex/react';

import { isThreadGoneError } from '@/foundation/backend/errors';
import { becameOf, LostLine, upToDate } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { oneByOne } from '@/foundation/one-by-one';

import { saveLeftValues } from './block-values';
import { findOutLocked } from './locks';
import { deliverEdit } from './message-edit';
import { isAskedNoMore } from './message-send';
import { wordsIn } from './open-question';
import { dropKeptWords, endEntry, putAside, takeOver, waitingEntry, type Waiting } from './outbox';
import { LockedThreadError } from './plain-calls';
import { recordAnswers } from './reply-actions';
import { removeArrived } from './while-replying';

/** Puts words back to where they were written. */
type HandBack = (entry: Waiting) => void;

/** What has been taken over before the backend could be asked about it. */
const unsettled = new Set<string>();
let settler: ((id: string) => void) | null = null;
forgetOnSignOut('what was left behind', () => {
  unsettled.clear();
  settler = null;
});

/** Takes over what the last run of the app, or a tab that has closed, has left. It shows until it can be settled. */
export function takeUpLeftBehind(owner: string): void {
  takeOver(owner, (id) => {
    if (settler) settler(id);
    else unsettled.add(id);
  });
}

/**
 * Ends what was left behind: what has arrived is confirmed, a change that was half made is made whole, and what never left
 * goes back to the person. Goes on until the returned function is called, as the backend must know who is there.
 */
export function settleLeftBehind(client: ConvexReactClient, owner: string, handBack: HandBack): () => void {
  const inTurn = oneByOne();
  const mine = (id: string) => void inTurn(() => settle(client, id, handBack));
  settler = mine;
  const due = [...unsettled];
  unsettled.clear();
  due.forEach(mine);
  takeUpLeftBehind(owner);
  return () => {
    if (settler === mine) settler = null;
  };
}

async function settle(client: ConvexReactClient, id: string, handBack: HandBack): Promise<void> {
  const entry = waitingEntry(id);
  if (!entry) return;
  const { kind, threadId } = entry;
  // Another person may have signed in meanwhile.
  const isMine = () => waitingEntry(id) !== undefined;
  try {
    await upToDate(client);
    if (threadId !== null && (await findOutLocked(client, threadId)) && isMine()) dropKeptWords([threadId]);
    if (kind === 'values') await saveLeftValues(client, entry);
    const back = kind === 'values' ? null : await whatComesBack(client, entry);
    if (back && isMine()) handBack(back);
    endEntry(id);
  } catch (error) {
    if (!isMine()) return;
    if (error instanceof LostLine) return settle(client, id, handBack);
    console.warn("Couldn't find out what became of something that was sent.", error);
    if (!isThreadGoneError(error)) return putAside(id);
    // What has arrived went with the thread. Other words are wanted elsewhere, as a message like any other.
    const isBack = kind !== 'values' && !(await hasArrived(client, entry)) && isMine() && !waitingEntry(id)?.takenBack;
    const words = entry.answers ? wordsIn(entry.answers) : entry.text;
    if (isBack) handBack({ ...entry, kind: 'message', text: words, threadId: null });
    endEntry(id);
  }
}

const hasArrived = async (client: ConvexReactClient, { receipt }: Waiting) =>
  receipt !== undefined && (await becameOf(client, receipt)) !== null;

/** Makes whole what has arrived of it. Gives what goes back to the person, if anything. */
async function whatComesBack(client: ConvexReactClient, entry: Waiting): Promise<Waiting | null> {
  const { id, kind, threadId, messageId, streamId, answers } = entry;
  const outcome = kind === 'edit' ? await deliverEdit(client, id, true).catch(unlessLocked) : await hasArrived(client, entry);
  const isThere = outcome === true;
  // Fails when the thread is gone.
  if (!isThere && threadId !== null) await client.query(threadApi.messages.listForThread, { threadId });
  const stands = typeof outcome === 'string' ? { ...entry, former: outcome } : entry;
  // Without its question an answer is a message like any other.
  const back: Waiting = !isThere && (await isAskedNoMore(client, id)) ? { ...entry, kind: 'message', text: wordsIn(answers ?? []) } : stands;
  const now = waitingEntry(id);
  if (!isThere) return now?.takenBack ? null : back;
  if (now?.takenBack) await removeArrived(client, entry);
  if (now && threadId !== null && messageId !== undefined && answers) await recordAnswers(client, { threadId, messageId, streamId }, answers);
  return null;
}

/** The words of a locked thread go back to their person, who may open it and send them. */
function unlessLocked(error: unknown): false {
  if (!(error instanceof LockedThreadError)) throw error;
  return false;
}
