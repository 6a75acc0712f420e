import { useLayoutEffect, useRef } from 'react';

import { begunWords, endWords, giveBack, moveWords, useWords, wordsAt, writeWords, type Begun, type Place, type Words } from '@/app-state/begun-words';
import { lockJudge, judgedLock, type Lock } from '@/app-state/thread-lock';
import { heldWith } from '@/attachments/begun-files';
import type { Notice } from '@/attachments/notice';
import { restoreCodeTarget, type CodeSendTarget } from '@/code/sessions/code-target';
import { useStore, useStorePart } from '@/foundation/store';
import { composing } from '@/platform/composing';
import { randomId } from '@/platform/random-id';
import type { KeptThread } from '@/thread-data/kept-threads';

/** The chat that a composer writes for. */
export interface WrittenFor {
  threadId: string | null;
  /** Of a chat without a thread. */
  chatKey: string;
  /** The project that such a chat begins in. */
  projectId: string | null;
  temporary: boolean;
}

/** The words that the person takes along from chat to chat. */
export const ALONG = 'message';

export const newChatKey = () => `new:${randomId()}`;

type Chat = Pick<WrittenFor, 'threadId'> & Partial<WrittenFor>;

/** Where a chat keeps what has come back to it, and what is written in its thread behind a lock. Without a key it is a new one. */
export const placeOf = ({ threadId, chatKey = newChatKey(), temporary = false }: Chat): Place => ({
  at: `${ALONG} ${threadId ?? (temporary ? 'temporary' : chatKey)}`,
  threadId,
  passing: temporary,
});

/** Temporary chats have no lock, though they are in no list that says so. */
const lockOf = ({ threadId, temporary }: WrittenFor): Lock => (temporary ? 'plain' : judgedLock(threadId));

/** What was written in a locked thread stays there. Words that were brought there go on until somebody writes there. */
function inHand(chat: WrittenFor): Begun | undefined {
  return (lockOf(chat) === 'open' ? wordsAt(placeOf(chat).at) : undefined) ?? wordsAt(ALONG);
}

export const textOf = (chat: WrittenFor) => inHand(chat)?.text ?? '';

function handOf(chat: WrittenFor): Place {
  const lock = lockOf(chat);
  return lock === 'open' || lock === 'shut' ? placeOf(chat) : { at: ALONG, passing: chat.temporary || lock === 'unknown' };
}

export function writeIn(chat: WrittenFor, change: Partial<Words>): void {
  // Nobody writes over words that they can't see.
  const hand = lockOf(chat) === 'shut' ? { at: ALONG } : handOf(chat);
  if (hand.at !== ALONG && !wordsAt(hand.at)) moveWords(ALONG, hand);
  const { text, files } = { text: '', ...wordsAt(hand.at), ...change };
  // Whatever is written next belongs to no chat yet.
  if (hand.at === ALONG && text === '' && !files?.length) endWords(ALONG);
  else writeWords(hand, change);
}

/** Gives words back to the open chat. What was written there since stays below them. */
export function takeIntoHand(chat: WrittenFor, { text, files, more, returned }: Words): void {
  const { codeTarget, ...rest } = more ?? {};
  giveBack({ ...handOf(chat), home: placeOf(chat) }, { text, files, more: rest, returned });
  if (codeTarget) restoreCodeTarget(codeTarget as CodeSendTarget);
}

/** What stands in the field when its thread gets a lock, here or on another device, stays behind that. */
export function useLeftBehindLock(chat: WrittenFor): void {
  const { threadId } = chat;
  const lock = useStorePart(lockJudge, () => judgedLock(threadId));
  const before = useRef({ threadId, lock });
  useLayoutEffect(() => {
    const wasPlain = before.current.threadId === threadId && before.current.lock === 'plain';
    before.current = { threadId, lock };
    if (wasPlain && (lock === 'open' || lock === 'shut')) moveWords(ALONG, placeOf(chat));
  });
}

/** The files of the words in hand. */
export const heldFiles = (chat: WrittenFor) => heldWith(() => inHand(chat), (files) => writeIn(chat, { files }));

/** Takes what has come back to the open chat into hand, above what stands there, and says why it came. */
export function useReturned(chat: WrittenFor, say: (notice: Notice) => void): void {
  const own = placeOf(chat);
  const back = useWords(own.at);
  const isLocked = useStorePart(lockJudge, () => lockOf(chat) !== 'plain');
  const isComposing = useStore(composing);
  useLayoutEffect(() => {
    if (!back || isLocked || isComposing) return;
    endWords(own.at);
    const { home } = wordsAt(ALONG) ?? {};
    // No message takes along what has come back to another chat.
    if (home && home.at !== own.at) moveWords(ALONG, home);
    // Of two chats that were only begun each keeps its words, and its place in the thread list.
    else if (!home && chat.threadId === null && !chat.temporary) moveWords(ALONG, placeOf({ threadId: null }));
    const { why, ...more } = back.more ?? {};
    takeIntoHand(chat, { ...back, more });
    if (typeof why === 'string') say({ message: why, tone: 'offer' });
  });
}

/** To be called with the thread list before and after it has changed. A message may be wanted elsewhere, all else goes. */
export function endWordsOfDeleted(before: readonly KeptThread[] | undefined, now: readonly KeptThread[]): void {
  const listed = new Set(now.map(({ id }) => id));
  const deletedAs = (threadId: string | null | undefined) =>
    threadId && !listed.has(threadId) ? before?.find(({ id }) => id === threadId) : undefined;
  for (const { at, threadId, home } of begunWords.get().values()) {
    if (deletedAs(home?.threadId)) writeWords({ at, home: placeOf({ threadId: null }) }, {});
    const deleted = deletedAs(threadId);
    if (!deleted) continue;
    if (at === placeOf({ threadId: deleted.id }).at && !deleted.locked) moveWords(at, placeOf({ threadId: null }));
    else endWords(at);
  }
}
