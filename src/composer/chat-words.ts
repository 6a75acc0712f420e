import { useLayoutEffect, useRef } from 'react';

import { begunWords, endWords, giveBack, moveWords, useWords, wordsAt, writeWords, type Begun, type Place, type Words } from '@/app-state/begun-words';
import { lockJudge, judgedLock } from '@/app-state/thread-lock';
import { heldWith } from '@/attachments/begun-files';
import { restoreCodeTarget, type CodeSendTarget } from '@/code/sessions/code-target';
import { useStorePart } from '@/foundation/store';
import { randomId } from '@/platform/random-id';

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

/** Where a chat keeps what has come back to it, and what is written in its thread behind a lock. */
export const placeOf = ({ threadId, chatKey, temporary }: Omit<WrittenFor, 'projectId'>): Place => ({
  at: `${ALONG} ${threadId ?? (temporary ? 'temporary' : chatKey)}`,
  threadId,
  passing: temporary,
});

export const newChatKey = () => `new:${randomId()}`;

/** What was written in a locked thread stays there. Words that were brought there go on until somebody writes there. */
function inHand(chat: WrittenFor): Begun | undefined {
  return (judgedLock(chat.threadId) === 'open' ? wordsAt(placeOf(chat).at) : undefined) ?? wordsAt(ALONG);
}

export const textOf = (chat: WrittenFor) => inHand(chat)?.text ?? '';

const handOf = (chat: WrittenFor): Place =>
  ['open', 'shut'].includes(judgedLock(chat.threadId)) ? placeOf(chat) : { at: ALONG, passing: chat.temporary || judgedLock(chat.threadId) === 'unknown' };

export function writeIn(chat: WrittenFor, change: Partial<Words>): void {
  // Nobody writes over words that they can't see.
  if (judgedLock(chat.threadId) === 'shut') return writeWords({ at: ALONG }, change);
  const hand = handOf(chat);
  if (hand.at !== ALONG && !wordsAt(hand.at)) moveWords(ALONG, hand);
  writeWords(hand, change);
}

/** Gives words back to the open chat. What was written there since stays below them. */
export function takeIntoHand(chat: WrittenFor, { text, files, more }: Words): void {
  giveBack({ ...handOf(chat), home: placeOf(chat) }, { text, files });
  if (more?.codeTarget) restoreCodeTarget(more.codeTarget as CodeSendTarget);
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

/** Takes what has come back to the open chat into hand, above what stands there. */
export function useReturned(chat: WrittenFor): void {
  const own = placeOf(chat);
  const back = useWords(own.at);
  const isLocked = useStorePart(lockJudge, () => judgedLock(chat.threadId) !== 'plain');
  useLayoutEffect(() => {
    if (!back || isLocked) return;
    endWords(own.at);
    const { home } = wordsAt(ALONG) ?? {};
    // No message takes along what has come back to another chat.
    if (home && home.at !== own.at) moveWords(ALONG, home);
    // Of two chats that were only begun each keeps its words, and its place in the thread list.
    else if (chat.threadId === null && !chat.temporary) moveWords(ALONG, placeOf({ ...chat, chatKey: newChatKey() }));
    takeIntoHand(chat, back);
  });
}

/** To be called with the thread list before and after it has changed. A message may be wanted elsewhere, all else goes. */
export function endWordsOfDeleted(before: readonly { id: string }[] | undefined, now: readonly { id: string }[]): void {
  const listed = new Set(now.map(({ id }) => id));
  for (const { at, threadId, lock } of begunWords.get().values()) {
    if (!threadId || listed.has(threadId) || !before?.some(({ id }) => id === threadId)) continue;
    if (at === placeOf({ threadId, chatKey: '', temporary: false }).at && lock === 'plain') moveWords(at, placeOf({ threadId: null, chatKey: newChatKey(), temporary: false }));
    else endWords(at);
  }
}
