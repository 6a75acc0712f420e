import type { ConvexReactClient } from 'convex/react';

import { begunWords, moveWords, newChatKey, placeOf } from '@/app-state/begun-words';
import type { ComposedMessage } from '@/composer/composed-message';
import { agreesTo } from '@/controls/agrees-to';
import { api } from '@/foundation/backend/api';
import { caution, detent } from '@/foundation/haptics';
import { createStore, type Store } from '@/foundation/store';
import { chatKeyOf, pendingSendsOf, threadBegunAs } from '@/thread-data/chat-book';
import { outbox } from '@/thread-data/outbox';
import { returnedChats, waitingChats, type WaitingChat } from '@/thread-data/waiting-chats';

import { rollGreeting, type GreetingPick } from './page/greetings';
import { createSending, type SendMessage } from './sending';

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

export function createChatSession(client: ConvexReactClient, sendMessage: SendMessage): ChatSession {
  const chat = createStore<OpenChat>({ ...freshChat(), temporary: false });
  const firstGreeting = rollGreeting();
  const greetings = createStore({ current: firstGreeting, next: rollGreeting(firstGreeting) });

  const switchTo = (change: Partial<OpenChat>) => chat.set((current) => ({ ...current, ...change }));

  function showThread(threadId: string) {
    const key = chatKeyOf(threadId);
    const place = { chatKey: key, temporary: false };
    // What has come back to the chat before it had its thread.
    moveWords(placeOf({ ...place, threadId: null }).at, placeOf({ ...place, threadId }));
    switchTo({ key, threadId, projectId: null, temporary: false });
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

  const send = createSending(client, sendMessage, (from, { threadId }) => {
    const { key, threadId: current } = chat.get();
    const isOpen = key === from.key;
    if (isOpen && current === null) switchTo({ threadId });
    // It had no thread yet when it was left, so nobody was asked and nothing deleted.
    if (!isOpen && from.temporary && from.threadId === null) void deleteTemporary(threadId);
    return isOpen;
  });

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

    send: (message) => send(message, chat.get()),
  };
}

const agreesToDelete = () =>
  agreesTo('Delete', 'Delete this temporary chat?', "Temporary chats aren't saved, so this one will be gone.");
