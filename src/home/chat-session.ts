import type { ConvexReactClient } from 'convex/react';

import { begunWords, giveBack } from '@/app-state/begun-words';
import { noteStartedOn } from '@/code/computers/thread-computer';
import { computerForNewChat } from '@/code/computers/draft-computer';
import type { OutgoingMessage } from '@/foundation/backend/message-parts';
import { NotAskedError, type SendPlace } from '@/thread-data/message-send';
import type { ComposedMessage } from '@/composer/composed-message';
import { newChatKey, placeOf } from '@/composer/chat-words';
import { replyEnterPref } from '@/composer/composer-prefs';
import { agreesTo } from '@/controls/agrees-to';
import { afterFlight, dismissKeyboardForFlight, launchFlight } from '@/flights/flights';
import { api } from '@/foundation/backend/api';
import { tellWaits } from '@/foundation/backend/line';
import { caution, detent } from '@/foundation/haptics';
import { createStore, type Store } from '@/foundation/store';
import { tellFailure } from '@/foundation/tell-failure';
import { offerPush } from '@/push/push-token';
import { cachedRows } from '@/thread-data/cached-rows';
import { beginSend, chatKeyOf, dropSend, failSend, noteWaits, pendingSendsOf, settleSend, threadBegunAs, type SentTurn } from '@/thread-data/chat-book';
import { standing, unsentWithout } from '@/thread-data/delivered';
import { findOutLocked } from '@/thread-data/locks';
import { sendLockedMessage } from '@/thread-data/locked-replies';
import { wordsIn } from '@/thread-data/open-question';
import { dropKeptWords, endEntry, markEntry, outbox, putAside, putInOutbox } from '@/thread-data/outbox';
import { LockedThreadError } from '@/thread-data/plain-calls';
import { findLiveRow } from '@/thread-data/stop-reply';
import { returnedChats, waitingChats, type WaitingChat } from '@/thread-data/waiting-chats';
import { sendWhileReplying } from '@/thread-data/while-replying';

import { rollGreeting, type GreetingPick } from './page/greetings';

export interface OpenChat {
  /** The chat book files its pending sends under it. A fresh chat keeps its key when it gets a thread. */
  key: string;
  /** Null until the first message has been sent. */
  threadId: string | null;
  /** The project that a fresh chat begins in. */
  projectId: string | null;
  /** It is not saved, and deleted as soon as it is left. */
  temporary: boolean;
}

/** Something is open over which a new chat can be pulled in. */
export const canPullOver = ({ threadId, projectId }: OpenChat) => threadId !== null || projectId !== null;

/** The one chat that the home screen shows, and the road by which its messages leave. */
export interface ChatSession {
  chat: Pick<Store<OpenChat>, 'get' | 'subscribe'>;
  /** What greets the person in this fresh chat, and what will in the next one. */
  greetings: Pick<Store<{ current: GreetingPick; next: GreetingPick }>, 'get' | 'subscribe'>;
  /**
   * Also a chat that waits for its thread. "open" when it is the open one, "opened" when it is now; a promise while the
   * person is asked, unless they have agreed to leave.
   */
  openThread(threadId: string, hasAgreed?: boolean): 'open' | 'opened' | Promise<boolean>;
  /** These come true unless the person wants to stay. */
  startNewChat(): Promise<boolean>;
  openProject(projectId: string): Promise<boolean>;
  toggleTemporary(): Promise<void>;
  /** The thread is gone. */
  forgetThread(threadId: string): void;
  /** The person deletes this project. */
  forgetProject(projectId: string): void;
  /** Comes true when the message was sent. The person has been told when it was not. */
  send(message: ComposedMessage): Promise<boolean>;
}

const freshChat = (projectId: string | null = null) => ({ key: newChatKey(), threadId: null, projectId });

export function createChatSession(
  client: ConvexReactClient,
  sendMessage: (message: OutgoingMessage, place: SendPlace) => Promise<SentTurn | null>,
): ChatSession {
  const chat = createStore<OpenChat>({ ...freshChat(), temporary: false });
  const firstGreeting = rollGreeting();
  const greetings = createStore({ current: firstGreeting, next: rollGreeting(firstGreeting) });

  const switchTo = (change: Partial<OpenChat>) => chat.set((current) => ({ ...current, ...change }));

  function showThread(threadId: string) {
    switchTo({ key: chatKeyOf(threadId), threadId, projectId: null, temporary: false });
  }

  /** A chat that has no thread yet. */
  function showWaiting({ key, projectId = null }: WaitingChat) {
    switchTo({ ...freshChat(projectId), ...(key && { key }), temporary: false });
  }

  const deleteTemporary = (threadId: string) =>
    client
      .mutation(api.threads.purgeIncognito, { threadId })
      .catch((error: unknown) => console.warn("Couldn't delete the temporary chat.", error));

  /**
   * Leaves the chat for another one, at once unless it is a temporary one with messages: that is deleted, so the person
   * has to agree. Comes true when they did.
   */
  async function leave(go: () => void, hasAgreed = false): Promise<boolean> {
    const { temporary, threadId } = chat.get();
    if (temporary && threadId !== null) {
      if (!hasAgreed) {
        caution();
        if (!(await agreesToDelete())) return false;
      }
      void deleteTemporary(threadId);
    }
    go();
    return true;
  }

  /** By chat, its last message until that has arrived: no later one overtakes it. */
  const inFront = new Map<string, Promise<unknown>>();

  /** `start` begins the reply of a locked thread. */
  async function deliver(
    message: OutgoingMessage,
    { threadId, projectId, temporary }: OpenChat,
    isLocked: boolean,
    entry: string,
  ): Promise<{ turn: SentTurn; start?: () => void } | null> {
    const sealed = (id: string) => sendLockedMessage(client, id, message.text, message.attachments?.length ?? 0);
    if (threadId !== null && isLocked) return sealed(threadId);
    const computer = threadId === null ? computerForNewChat(client, { temporary }) : null;
    try {
      const turn = await sendMessage(message, { threadId, temporary, projectId, deviceId: computer?.deviceId, entry });
      if (turn && computer) noteStartedOn(turn.threadId, { ...computer, online: true });
      return turn && { turn };
    } catch (error) {
      if (error instanceof NotAskedError && threadId !== null) {
        // Its form is gone, so the words go on in the message field.
        const words = { text: wordsIn(message.answering?.answers ?? []), files: message.attachments?.map((sent) => ({ sent })) };
        giveBack(placeOf({ threadId, chatKey: '', temporary }), words);
        tellFailure('This question was already answered', 'Your answer is in the message field.');
        return null;
      }
      if (!(error instanceof LockedThreadError) || threadId === null) throw error;
      // Another device has locked it while the message waited.
      dropKeptWords([threadId]);
      return sealed(threadId);
    }
  }

  return {
    chat,
    greetings,

    openThread(threadId, hasAgreed) {
      const { key, threadId: current, temporary } = chat.get();
      if ((current ?? key) === threadId && !temporary) return 'open';
      const first = waitingChats(outbox.get(), returnedChats(begunWords.get())).find(({ id }) => id === threadId);
      const show = () => {
        // A chat that waited may have got its thread while the person was asked.
        const begun = threadBegunAs(threadId);
        if (first && begun === undefined) showWaiting(first);
        else showThread(begun ?? threadId);
      };
      if (temporary && current !== null) return leave(show, hasAgreed);
      show();
      return 'opened';
    },

    startNewChat: () =>
      leave(() => {
        // A temporary chat is followed by another one.
        switchTo(freshChat());
        greetings.set(({ next }) => ({ current: next, next: rollGreeting(next) }));
      }),

    async openProject(projectId) {
      const { key, threadId, temporary, projectId: current } = chat.get();
      // A chat that has been sent a message is on its way to a thread.
      const isFresh = threadId === null && pendingSendsOf(key).length === 0;
      if (isFresh && !temporary && current === projectId) return true;
      return leave(() => switchTo({ ...freshChat(projectId), temporary: false }));
    },

    async toggleTemporary() {
      await leave(() => {
        detent();
        chat.set(({ temporary }) => ({ ...freshChat(), temporary: !temporary }));
      });
    },

    forgetThread(threadId) {
      if (chat.get().threadId === threadId) switchTo(freshChat());
    },

    forgetProject(projectId) {
      const { threadId, projectId: current } = chat.get();
      // A thread that began on the project's page outlives the project.
      if (threadId === null && current === projectId) switchTo(freshChat());
    },

    send(message) {
      const from = chat.get();
      const sending = send(message, from, inFront.get(from.key));
      inFront.set(from.key, sending);
      const end = () => inFront.get(from.key) === sending && inFront.delete(from.key);
      sending.then(end, end);
      return sending;
    },
  };

  async function send(message: ComposedMessage, from: OpenChat, former: Promise<unknown> | undefined): Promise<boolean> {
    const { text, shown = [], origin, answering, codeTarget } = message;
    const startedAt = Date.now();
    const { localId } = beginSend(from.key, {
      text,
      attachments: shown,
      ...(answering && { answering }),
      ...(codeTarget && { codeTarget }),
    });
    if (origin) {
      launchFlight(localId, origin);
      dismissKeyboardForFlight();
    }
    const fail = () => {
      // The composer gets back what it sent. Answers stay in their question, with their files.
      (answering ? dropSend : failSend)(from.key, localId);
      return false;
    };

    // A thread that a notification has just opened may be locked without the phone knowing yet.
    const isLockedNow = (threadId: string | null) => threadId !== null && findOutLocked(client, threadId).catch(() => undefined);
    let locked = await isLockedNow(from.threadId);
    let entry = noteOnItsWay(client, message, from, locked === false, former !== undefined);
    let place = from;
    const work = async () => {
      if (former) {
        await former.catch(() => {});
        place = { ...from, threadId: from.threadId ?? threadBegunAs(from.key) ?? null };
        const { threadId } = place;
        if (threadId !== null && !answering && findLiveRow(cachedRows(client, threadId))) {
          endEntry(entry);
          dropSend(from.key, localId);
          const refusal = await sendWhileReplying(client, threadId, replyEnterPref.get(), message);
          if (refusal !== null) tellFailure("Couldn't send your message", refusal);
          return refusal === null;
        }
        if (threadId !== from.threadId) {
          locked = await isLockedNow(threadId);
          const early = entry;
          entry = noteOnItsWay(client, message, place, locked === false, false);
          endEntry(early);
        }
      }
      return deliver(message, place, locked === true, entry);
    };
    const sent = await tellWaits(client, work(), () => {
      noteWaits(from.key, localId);
      markEntry(entry, { waits: true });
    });
    if (typeof sent === 'boolean') return sent;
    if (!sent) {
      endEntry(entry);
      return fail();
    }
    const { turn } = sent;
    // The backend has the message, so it must not come back to the composer.
    void (async () => message.onSent?.())().then(
      () => endEntry(entry),
      (error: unknown) => {
        console.warn('Something failed after a message had been sent.', error);
        // What was answered is noted on its question at the next look.
        (answering ? putAside : endEntry)(entry);
      },
    );
    sent.start?.();
    await afterFlight(startedAt);
    settleSend(from.key, localId, turn);
    // The client has the message by now, unless the thread was rolled back since.
    const isGone = cachedRows(client, turn.threadId)?.every(({ id }) => id !== turn.userMessageId);
    if (isGone) dropSend(from.key, localId);
    if (!from.temporary) offerPush(client);

    const { key, threadId } = chat.get();
    if (key !== from.key) {
      dropSend(from.key, localId);
      // It had no thread yet when it was left, so nobody was asked and nothing deleted.
      if (from.temporary && from.threadId === null) void deleteTemporary(turn.threadId);
    } else if (threadId === null) switchTo({ threadId: turn.threadId });
    return true;
  }
}

const agreesToDelete = () =>
  agreesTo('Delete', 'Delete this temporary chat?', "Temporary chats aren't saved, so this one will be gone.");

/** Gives the message's entry in the outbox. */
function noteOnItsWay(client: ConvexReactClient, message: ComposedMessage, chat: OpenChat, isPlain: boolean, isBehind: boolean): string {
  const { key, threadId, projectId, temporary } = chat;
  const { text, attachments = [], answering, codeTarget } = message;
  const rows = answering && threadId !== null ? cachedRows(client, threadId) : undefined;
  const words = { threadId, text, attachments };
  return putInOutbox(
    {
      ...words,
      ...standing(client, words),
      ...(isBehind ? { unsent: true } : unsentWithout(client)),
      kind: answering ? 'answers' : 'message',
      projectId,
      ...(threadId === null && { begins: key }),
      codeTarget,
      ...answering,
      streamId: rows?.find(({ id }) => id === answering?.messageId)?.streamId,
    },
    // A chat has one place in the thread list, however many of its messages wait.
    { isKept: isPlain && !temporary, ...(threadId === null && !temporary && !isBehind && { chatKey: key }) },
  );
}
