import type { ConvexReactClient } from 'convex/react';

import { handOn } from '@/app-state/begun-words';
import { computerForNewChat } from '@/code/computers/draft-computer';
import { noteStartedOn } from '@/code/computers/thread-computer';
import type { ComposedMessage } from '@/composer/composed-message';
import { replyEnterPref } from '@/composer/composer-prefs';
import { afterFlight, dismissKeyboardForFlight, launchFlight } from '@/flights/flights';
import { tellWaits } from '@/foundation/backend/line';
import type { OutgoingMessage } from '@/foundation/backend/message-parts';
import { tellFailure } from '@/foundation/tell-failure';
import { sendChoice } from '@/models/model-choice';
import { offerPush } from '@/push/push-token';
import { cachedRows } from '@/thread-data/cached-rows';
import { beginSend, dropSend, failSend, noteWaits, settleSend, threadBegunAs, type SentTurn } from '@/thread-data/chat-book';
import { sendLockedMessage } from '@/thread-data/locked-replies';
import { hasLock, keepsWords, lockOf } from '@/thread-data/locks';
import { NotAskedError, type SendPlace } from '@/thread-data/message-send';
import { wordsIn } from '@/thread-data/open-question';
import { dropKeptWords, endEntry, markEntry, putAside, putInOutbox } from '@/thread-data/outbox';
import { LockedThreadError } from '@/thread-data/plain-calls';
import { findLiveRow } from '@/thread-data/stop-reply';
import { endsReply, sendWhileReplying } from '@/thread-data/while-replying';

import type { OpenChat } from './chat-session';

export type SendMessage = (message: OutgoingMessage, place: SendPlace) => Promise<SentTurn | null>;

interface OnItsWay {
  message: ComposedMessage;
  from: OpenChat;
  /** In the chat book. */
  localId: string;
  /** In the outbox. */
  entry: string;
}

/**
 * The road by which messages leave their chats: none overtakes another of its chat. `arrived` is called once the backend has
 * one, and tells whether its chat is still open. What this gives comes true when a message was sent; the person has been told
 * when it was not.
 */
export function createSending(
  client: ConvexReactClient,
  sendMessage: SendMessage,
  arrived: (from: OpenChat, turn: SentTurn) => boolean,
): (message: ComposedMessage, from: OpenChat) => Promise<boolean> {
  /** By chat, its last message until that has arrived or was given up. */
  const last = new Map<string, Promise<unknown>>();

  // Its words are drawn and kept before anything is waited for: from here on the composer no longer has them.
  return (composed, from) => {
    const message = { chosen: sendChoice(), ...composed };
    const former = last.get(from.key);
    const localId = draw(message, from.key);
    const entry = noteOnItsWay(client, message, from, former !== undefined);
    const going = go({ message, from, localId, entry }, former);
    last.set(from.key, going);
    const end = () => last.get(from.key) === going && last.delete(from.key);
    going.then(end, end);
    // It waits behind nobody here any more: a thread that was locked meanwhile has it sent anew.
    return going.then((outcome) => (outcome === 'meets a reply' ? joinReply(message, from) : outcome));
  };

  async function go(sending: OnItsWay, former: Promise<unknown> | undefined): Promise<boolean | 'meets a reply'> {
    const { message, from, localId, entry } = sending;
    const startedAt = Date.now();
    const work = former ? former.catch(() => {}).then(() => follow(sending)) : deliver(message, from, entry);
    const outcome = await tellWaits(client, work, () => {
      noteWaits(from.key, localId);
      markEntry(entry, { waits: true });
    });
    if (outcome === null || outcome === 'meets a reply') {
      endEntry(entry);
      // The composer gets back what it sent. Answers stay in their question, with their files.
      (outcome === null && !message.answering ? failSend : dropSend)(from.key, localId);
      return outcome ?? false;
    }
    endWhenDone(message, entry);
    outcome.start?.();
    await afterFlight(startedAt);
    settle(sending, outcome.turn);
    return true;
  }

  /** Goes on after the message in front, which may have begun the thread and a reply. */
  async function follow({ message, from, entry }: OnItsWay) {
    const threadId = threadOf(from);
    if (threadId !== from.threadId) markEntry(entry, { threadId, begins: undefined });
    return !message.answering && isReplying(threadId) ? 'meets a reply' : deliver(message, { ...from, threadId }, entry);
  }

  /** `start` begins the reply of a locked thread. */
  async function deliver(
    message: OutgoingMessage,
    { threadId, projectId, temporary }: OpenChat,
    entry: string,
  ): Promise<{ turn: SentTurn; start?: () => void } | null> {
    const seal = (id: string) => {
      // Another device may have locked it while the message waited.
      dropKeptWords([id]);
      return sendLockedMessage(client, id, message.text, message.attachments?.length ?? 0);
    };
    if (threadId !== null && hasLock(lockOf(client, threadId))) return seal(threadId);
    const computer = threadId === null ? computerForNewChat(client, { temporary }) : null;
    try {
      const turn = await sendMessage(message, { threadId, temporary, projectId, deviceId: computer?.deviceId, entry });
      if (turn && computer) noteStartedOn(turn.threadId, { ...computer, online: true });
      return turn && { turn };
    } catch (error) {
      if (threadId !== null && error instanceof LockedThreadError) return seal(threadId);
      if (threadId === null || !(error instanceof NotAskedError)) throw error;
      // The form gives the files back, and what was written. What was only chosen would be lost.
      const text = wordsIn(message.answering?.answers ?? []);
      handOn([{ threadId, passing: temporary, text }], 'The question was settled meanwhile');
      return null;
    }
  }

  function settle({ from, localId }: OnItsWay, turn: SentTurn) {
    settleSend(from.key, localId, turn);
    if (!from.temporary) offerPush(client);
    // The client has the message by now, unless the thread was rolled back since.
    const isGone = cachedRows(client, turn.threadId)?.every(({ id }) => id !== turn.userMessageId);
    if (!arrived(from, turn) || isGone) dropSend(from.key, localId);
  }

  /** A reply was begun while the message waited behind another one. */
  async function joinReply(message: ComposedMessage, from: OpenChat): Promise<boolean> {
    const refusal = await sendWhileReplying(client, threadOf(from), replyEnterPref.get(), message);
    if (refusal !== null) tellFailure("Couldn't send your message", refusal);
    return refusal === null;
  }

  function isReplying(threadId: string | null): boolean {
    return threadId !== null && findLiveRow(cachedRows(client, threadId)) !== undefined && !endsReply(client, threadId);
  }
}

/** The thread in which a chat goes on, also where its first message has just begun it. */
const threadOf = ({ key, threadId }: OpenChat) => threadId ?? threadBegunAs(key) ?? null;

function draw({ text, shown = [], origin, answering, codeTarget }: ComposedMessage, chatKey: string): string {
  const { localId } = beginSend(chatKey, {
    text,
    attachments: shown,
    ...(answering && { answering }),
    ...(codeTarget && { codeTarget }),
  });
  if (origin) {
    launchFlight(localId, origin);
    dismissKeyboardForFlight();
  }
  return localId;
}

/** Gives the message's entry in the outbox. */
function noteOnItsWay(client: ConvexReactClient, message: ComposedMessage, chat: OpenChat, isBehind: boolean): string {
  const { key, threadId, projectId, temporary } = chat;
  const { text, attachments = [], answering, codeTarget } = message;
  const rows = answering && threadId !== null ? cachedRows(client, threadId) : undefined;
  return putInOutbox(
    {
      threadId,
      text,
      attachments,
      kind: answering ? 'answers' : 'message',
      projectId,
      ...(threadId === null && { begins: key }),
      codeTarget,
      ...answering,
      streamId: rows?.find(({ id }) => id === answering?.messageId)?.streamId,
    },
    {
      isKept: !temporary && keepsWords(client, threadId),
      // A chat has one place in the thread list, however many of its messages wait.
      ...(threadId === null && !temporary && !isBehind && { chatKey: key }),
    },
  );
}

/** The backend has the message, so it must not come back to the composer. */
function endWhenDone({ answering, onSent }: ComposedMessage, entry: string): void {
  void (async () => onSent?.())().then(
    () => endEntry(entry),
    (error: unknown) => {
      console.warn('Something failed after a message had been sent.', error);
      // What was answered is noted on its question at the next look.
      (answering ? putAside : endEntry)(entry);
    },
  );
}
