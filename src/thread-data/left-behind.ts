import type { ConvexReactClient } from 'convex/react';

import { isThreadGoneError } from '@/foundation/backend/errors';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { deleteKeptFile, readKeptFile } from '@/foundation/kept-files';
import { oneByOne } from '@/foundation/one-by-one';
import { record, text } from '@/foundation/readers';

import { saveLeftValues } from './block-values';
import { isDelivered } from './delivered';
import { findOutLocked } from './locks';
import { deliverEdit } from './message-edit';
import { isAskedNoMore } from './message-send';
import { wordsIn } from './open-question';
import {
  dropKeptWords,
  endEntry,
  leaveBehind,
  putAside,
  takeOver,
  waitingEntry,
  type Waiting,
} from './outbox';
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
  takeFormerFile(owner);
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
  const { threadId } = entry;
  const end = () => endEntry(id);
  const giveBack = (back: Waiting) => {
    handBack(back);
    end();
  };
  const isMine = () => waitingEntry(id) !== undefined;
  try {
    if (threadId !== null && (await findOutLocked(client, threadId)) && isMine()) dropKeptWords([threadId]);
    if (entry.kind === 'values') {
      await saveLeftValues(client, entry);
      return end();
    }
    const isSettled = entry.kind === 'edit' ? await deliverEdit(client, id, true).catch(unlessLocked) : await isDelivered(client, entry);
    const isAsked = isSettled || !(await isAskedNoMore(client, id));
    const isUnwanted = waitingEntry(id)?.takenBack;
    // Another person may have signed in meanwhile.
    if (!isMine()) return;
    if (isSettled && isUnwanted) await removeArrived(client, entry);
    const { messageId, answers, streamId } = entry;
    if (isSettled && threadId !== null && messageId !== undefined && answers) {
      await recordAnswers(client, { threadId, messageId, streamId }, answers);
    }
    if (isSettled || isUnwanted) end();
    // Without its question an answer is a message like any other.
    else giveBack(isAsked ? entry : { ...entry, kind: 'message', text: wordsIn(answers ?? []) });
  } catch (error) {
    if (!isMine()) return;
    console.warn("Couldn't find out what became of something that was sent.", error);
    if (!isThreadGoneError(error)) putAside(id);
    // Only a whole message may be wanted elsewhere.
    else if (entry.takenBack || (entry.kind !== 'message' && entry.kind !== 'queue')) end();
    else giveBack({ ...entry, threadId: null });
  }
}

/** The words of a locked thread go back to their person, who may open it and send them. */
function unlessLocked(error: unknown): false {
  if (!(error instanceof LockedThreadError)) throw error;
  return false;
}

const FORMER_FILE = 'undelivered';

/** Earlier versions of the app kept all messages in one file. */
function takeFormerFile(owner: string): void {
  const kept = record(readKeptFile(FORMER_FILE));
  if (!kept) return;
  deleteKeptFile(FORMER_FILE);
  if (kept.owner !== owner || !Array.isArray(kept.messages)) return;
  for (const message of kept.messages.map(record)) {
    if (typeof message?.text !== 'string') continue;
    const attachments = (Array.isArray(message.attachments) ? message.attachments : []) as SentAttachment[];
    leaveBehind(owner, { kind: 'message', threadId: text(message.threadId) ?? null, text: message.text, attachments });
  }
}
