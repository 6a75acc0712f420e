import type { LibraryPick } from '@/foundation/backend/library-pick';
import type { OutgoingMessage } from '@/foundation/backend/message-parts';
import { createStore, useStore } from '@/foundation/store';

/** What the home screen does for any part of the app that doesn't know it. */
export interface ThreadHost {
  /** Comes false when the person would rather stay in a temporary chat. With `hasAgreed` they aren't asked again. */
  openThread(threadId: string, hasAgreed?: boolean): Promise<boolean>;
  /** Whether this is the open chat, and deleted as soon as it is left. */
  isTemporary(threadId: string): boolean;
  /** Gives what tells later whether the person is still where they are now, and has begun nothing there. */
  notePlace(): () => boolean;
  /** With `compose` the composer is ready for a new chat in the project. */
  openProject(projectId: string, options?: { compose?: boolean }): void;
  /** The person deletes a project: its page lets go of it. */
  forgetProject(projectId: string): void;
  openPlans(reason?: string): void;
  /**
   * Sends a message in the open chat, as if it had been typed. Comes true when it was sent. What is meant for one thread
   * alone isn't sent while another chat is open.
   */
  say(message: OutgoingMessage, threadId?: string): Promise<boolean>;
  /** Adds pieces of the library to the message that is being written. Gives those that were not taken. */
  attachFromLibrary(picks: readonly LibraryPick[]): readonly { name: string; reason: string }[];
  /** The same for one, with the chat in front and ready for the question. */
  askAbout(pick: LibraryPick): void;
}

const registered = createStore<ThreadHost | null>(null);

/** The home screen, while there is one. */
export const threadHost = registered.get;

/** Whether there is one, followed by what is drawn. */
export const useHasThreadHost = () => useStore(registered) !== null;

/** Registers the home screen until the returned function is called, unless another one has come in its place. */
export function setThreadHost(host: ThreadHost): () => void {
  registered.set(host);
  return () => registered.set((current) => (current === host ? null : current));
}

/** In milliseconds. What was to be shown longer ago would only surprise. */
const WAITS = 8000;

/** Hands over the home screen, as soon as there is one. Gives what ends the wait. */
export function whenThreadHost(take: (host: ThreadHost) => void): () => void {
  const stop = () => {
    clearTimeout(timer);
    unsubscribe();
  };
  const look = () => {
    const host = registered.get();
    if (!host) return;
    stop();
    take(host);
  };
  const timer = setTimeout(stop, WAITS);
  const unsubscribe = registered.subscribe(look);
  look();
  return stop;
}
