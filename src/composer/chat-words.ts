import { useLayoutEffect, useRef } from 'react';

import { ALONG, begunWords, endWords, giveBack, handOn, moveWords, placeOf, useWords, wordsAt, writeWords, type Begun, type Place, type Words } from '@/app-state/begun-words';
import { lockJudge, judgedLock, type Lock } from '@/app-state/thread-lock';
import { heldWith } from '@/attachments/begun-files';
import type { Notice } from '@/attachments/notice';
import { codeTargetOf, setCodeTarget, type CodeSendTarget } from '@/code/sessions/code-target';
import { useStore, useStorePart } from '@/foundation/store';
import { composing } from '@/platform/composing';
import { asText } from '@/questions/given-answers';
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

/** Words for one code session never join those for another, or for the chat itself. They wait until the field is empty. */
function isForSame(chat: WrittenFor, { more }: Words): boolean {
  const now = inHand(chat);
  const isFree = !now || (!now.text.trim() && !now.files?.length) || (now.home && now.home.at !== placeOf(chat).at);
  return isFree || codeTargetOf(chat.threadId)?.taskId === (more?.codeTarget as CodeSendTarget | undefined)?.taskId;
}

/** Gives words back to the open chat. What was written there since stays below them. */
export function takeIntoHand(chat: WrittenFor, back: Words): void {
  if (!isForSame(chat, back)) return giveBack(placeOf(chat), back);
  const { text, files, more, returned } = back;
  const { codeTarget, ...rest } = more ?? {};
  giveBack({ ...handOf(chat), home: placeOf(chat) }, { text, files, more: rest, returned });
  if (codeTarget || codeTargetOf(chat.threadId)) setCodeTarget((codeTarget as CodeSendTarget | undefined) ?? null);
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
  const lock = useStorePart(lockJudge, () => lockOf(chat));
  const isComposing = useStore(composing);
  useLayoutEffect(() => {
    if (!back || isComposing || lock === 'unknown' || lock === 'shut' || !isForSame(chat, back)) return;
    const { why, ...more } = back.more ?? {};
    if (typeof why === 'string') say({ message: why, tone: 'offer' });
    // Behind a lock they stand in the field already.
    if (lock === 'open') {
      if (why) writeWords(own, { more });
      return;
    }
    endWords(own.at);
    const { home } = wordsAt(ALONG) ?? {};
    // No message takes along what has come back to another chat.
    if (home && home.at !== own.at) moveWords(ALONG, home);
    // Of two chats that were only begun each keeps its words, and its place in the thread list.
    else if (!home && chat.threadId === null && !chat.temporary) moveWords(ALONG, placeOf({ threadId: null }));
    takeIntoHand(chat, { ...back, more });
  });
}

/** To be called with the thread list before and after it has changed. What was written behind a lock goes. */
export function endWordsOfDeleted(before: readonly KeptThread[] | undefined, now: readonly KeptThread[]): void {
  const listed = new Set(now.map(({ id }) => id));
  const deletedAs = (threadId: string | null | undefined) =>
    threadId && !listed.has(threadId) ? before?.find(({ id }) => id === threadId) : undefined;
  for (const words of begunWords.get().values()) {
    const { at, threadId, home } = words;
    if (deletedAs(home?.threadId)) writeWords({ at, home: placeOf({ threadId: null }) }, {});
    const deleted = deletedAs(threadId);
    if (!deleted) continue;
    if (deleted.locked) endWords(at);
    // A message may be wanted elsewhere, also when the person has deleted the thread.
    else if (at === placeOf({ threadId: deleted.id }).at) moveWords(at, placeOf({ threadId: null }));
    else handOn([asText(words)], 'This chat was deleted meanwhile', null);
  }
}
