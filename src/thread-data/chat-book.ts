import { useSyncExternalStore } from 'react';

import { deleteCachedCopy } from '@/attachments/cached-copies';
import type { OutgoingMessage } from '@/foundation/backend/message-parts';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';
import type { ChatAttachment } from '@/message/message';

import type { DrawnResult } from './merge-rows';
import { noteBegun, noteDropped, noteSettled } from './row-handover';

/** What the backend answers to a send. */
export interface SentTurn {
  threadId: string;
  userMessageId: string;
  assistantId: string;
  streamId: string;
}

/** A message that shows before the backend has it, until its server rows have arrived. */
export interface PendingSend extends Pick<OutgoingMessage, 'text' | 'answering' | 'codeTarget'> {
  localId: string;
  replyLocalId: string;
  attachments: readonly ChatAttachment[];
  createdAt: number;
  state: 'sending';
  /** Set once, when the backend has taken it. */
  sent?: SentTurn;
  /** The person stopped the chat while the send was under way. */
  stopped?: true;
  /** There is no line to send it over. */
  waits?: true;
}

/**
 * What one chat remembers so that the placeholder rows of a message being sent turn into its server rows without a
 * jump.
 */
export interface ChatBook {
  /** The list key given to a server row, and for a reply the stream it was given for. */
  keys: Map<string, { key: string; streamId?: string }>;
  /** The ids of the server rows that arrived last. */
  seen: ReadonlySet<string> | null;
  /** For each send under way, what had been seen when it began. */
  baselines: Map<string, ReadonlySet<string> | null>;
  /** By attachment id, the local files that were sent. */
  previews: Map<string, string>;
  drawn: DrawnResult | null;
  /** How many transcripts show the chat. */
  watchers: number;
}

const createChatBook = (): ChatBook => ({
  keys: new Map(),
  seen: null,
  baselines: new Map(),
  previews: new Map(),
  drawn: null,
  watchers: 0,
});

type SendDraft = Pick<PendingSend, 'text' | 'attachments' | 'answering' | 'codeTarget'>;
type Stop = (turn: SentTurn) => void;

const MOST_BOOKS = 12;
const LOCAL = 'local-';
const NO_SENDS: readonly PendingSend[] = [];

const sends = createStore<ReadonlyMap<string, readonly PendingSend[]>>(new Map());
/** By chat key, the one used last at the end. */
const books = new Map<string, ChatBook>();
/** The chats that had no thread when they began, by the thread that they have become. */
const begunAs = new Map<string, string>();
/** By local id, how to stop a send that has not settled. */
const stopWaiters = new Map<string, Stop>();

forgetOnSignOut('chats', () => {
  sends.set(new Map());
  for (const chatKey of books.keys()) forgetBook(chatKey);
  for (const held of [begunAs, stopWaiters]) held.clear();
});

let count = 0;
const nextLocalId = () => `${LOCAL}${Date.now().toString(36)}-${(count += 1)}`;

/** The backend never gives such ids: what they name is not there yet. */
export const isLocalId = (id: string) => id.startsWith(LOCAL);

const keyOfOpened = (threadId: string) => `thread:${threadId}`;

/** The key of a thread's chat. It stays the same when the thread is left and opened again. */
export const chatKeyOf = (threadId: string) => begunAs.get(threadId) ?? keyOfOpened(threadId);

/** The thread that a chat without one has become. */
export const threadBegunAs = (chatKey: string) => [...begunAs].find(([, key]) => key === chatKey)?.[0];

export const pendingSendsOf = (chatKey: string) => sends.get().get(chatKey) ?? NO_SENDS;
export const subscribeToSends = sends.subscribe;
export const usePendingSends = (chatKey: string) =>
  useSyncExternalStore(sends.subscribe, () => pendingSendsOf(chatKey));
export const useHasPendingSends = (chatKey: string) => usePendingSends(chatKey).length > 0;

function changeSends(chatKey: string, change: (sends: readonly PendingSend[]) => readonly PendingSend[]) {
  const next = new Map(sends.get());
  const changed = change(pendingSendsOf(chatKey));
  if (changed.length > 0) next.set(chatKey, changed);
  else next.delete(chatKey);
  sends.set(next);
}

const sendOf = (chatKey: string, localId: string) => pendingSendsOf(chatKey).find((send) => send.localId === localId);

export function beginSend(chatKey: string, draft: SendDraft): PendingSend {
  const localId = nextLocalId();
  const replyLocalId = nextLocalId();
  const send: PendingSend = { ...draft, localId, replyLocalId, createdAt: Date.now(), state: 'sending' };
  noteBegun(bookOf(chatKey), send);
  changeSends(chatKey, (all) => [...all, send]);
  return send;
}

export function settleSend(chatKey: string, localId: string, sent: SentTurn): void {
  const send = sendOf(chatKey, localId);
  if (!send || send.sent) return;
  noteSettled(bookOf(chatKey), send, sent);
  if (chatKey !== chatKeyOf(sent.threadId)) begunAs.set(sent.threadId, chatKey);
  changeSends(chatKey, (all) => all.map((each) => (each === send ? { ...send, sent } : each)));
  const stop = stopWaiters.get(localId);
  stopWaiters.delete(localId);
  stop?.(sent);
}

/** It stands there until there is a line, and holds up nothing else. */
export const noteWaits = (chatKey: string, localId: string) =>
  changeSends(chatKey, (all) => all.map((each) => (each.localId === localId && !each.sent ? { ...each, waits: true } : each)));

/** Takes away a send that failed: the composer gets its words back. */
export const failSend = (chatKey: string, localId: string) => endSend(chatKey, localId, true);

/** Takes away a send whose server rows stand. They go on showing the local files. */
export const dropSend = (chatKey: string, localId: string) => endSend(chatKey, localId, false);

function endSend(chatKey: string, localId: string, forgetPreviews: boolean) {
  const send = sendOf(chatKey, localId);
  if (!send) return;
  stopWaiters.delete(localId);
  noteDropped(bookOf(chatKey), send, forgetPreviews);
  changeSends(chatKey, (all) => all.filter((each) => each !== send));
}

/** Stops each send of the chat, now or when it settles. False when there is none to stop. */
export function stopSendsUnderWay(chatKey: string, stop: Stop): boolean {
  const underWay = pendingSendsOf(chatKey).filter(({ stopped }) => !stopped);
  if (underWay.length === 0) return false;
  changeSends(chatKey, (all) => all.map((send) => (send.stopped ? send : { ...send, stopped: true })));
  for (const { localId, sent } of underWay) {
    if (sent) stop(sent);
    else stopWaiters.set(localId, stop);
  }
  return true;
}

/** Also asked for while a transcript is drawn, and so it forgets nothing. */
export function bookOf(chatKey: string): ChatBook {
  const book = books.get(chatKey) ?? createChatBook();
  books.delete(chatKey);
  books.set(chatKey, book);
  return book;
}

/** The rows of a thread that its open transcript was laid out from, if only the phone's own copy. */
export const laidOutRows = (threadId: string) => books.get(chatKeyOf(threadId))?.drawn?.server;

/** Books in use stay, however many there are. */
function forgetOldBooks() {
  for (const [chatKey, { watchers }] of books) {
    if (books.size <= MOST_BOOKS) return;
    if (watchers === 0 && pendingSendsOf(chatKey).length === 0) forgetBook(chatKey);
  }
}

/** The local files that were sent were only kept to be shown in their chat. */
function forgetBook(chatKey: string) {
  books.get(chatKey)?.previews.forEach((address) => deleteCachedCopy(address));
  books.delete(chatKey);
}

/** Counts a transcript that shows the chat, and forgets those that nobody has seen for long. Gives what ends it. */
export function watchChat(chatKey: string): () => void {
  bookOf(chatKey).watchers += 1;
  forgetOldBooks();
  return () => {
    const book = books.get(chatKey);
    if (!book) return;
    book.watchers = Math.max(0, book.watchers - 1);
    if (book.watchers > 0) return;
    book.drawn = null;
    // A screen that is only drawn anew comes back within this turn, and its sends with it.
    setTimeout(() => {
      if (books.get(chatKey) !== book || book.watchers > 0) return;
      for (const { localId, sent } of pendingSendsOf(chatKey)) if (sent) dropSend(chatKey, localId);
    }, 0);
  };
}
