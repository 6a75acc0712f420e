import { useConvex, type ConvexReactClient } from 'convex/react';
import { useCallback, useEffect, useSyncExternalStore } from 'react';

import { describeConvexError, isCutOff, isDocumentGoneError } from '@/foundation/backend/errors';
import { tellWhenLate } from '@/foundation/backend/tell-when-late';
import { threadApi } from '@/foundation/backend/thread-api';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { oneByOne } from '@/foundation/one-by-one';
import { tellFailure } from '@/foundation/tell-failure';
import { appState } from '@/platform/app-state';
import { askBeforeClosing } from '@/platform/hold-page';

import { keepBeneath, keepOtherText } from './keep-other-text';
import { dropText, keepText, leaveText, takeLeftTexts, type KeptText } from './kept-texts';

/** From the last edit until it is sent. */
export const SAVE_DELAY_MS = 600;

interface SaveStatus {
  unsaved: boolean;
  /** The last failure in words. */
  error: string | null;
}

const SAVED: SaveStatus = { unsaved: false, error: null };

/** What a document has that may not be saved yet. */
interface Unsaved extends KeptText {
  inTurn: ReturnType<typeof oneByOne>;
  timer?: ReturnType<typeof setTimeout>;
  /** Saves are counted: only the answer to the newest one decides. */
  sent: number;
  taken: number;
  sending?: string;
  /** An earlier run of the app has left it, and nobody has written on since. */
  isLeft?: boolean;
  status: SaveStatus;
}

type Client = Pick<ConvexReactClient, 'mutation' | 'query' | 'connectionState'>;

/** Edits outlive the sheet in which they were made. */
const table = new Map<string, Unsaved>();
const listeners = new Map<string, Set<() => void>>();

forgetOnSignOut('unsaved documents', () => {
  for (const [documentId, entry] of table) {
    if (entry.timer === undefined) continue;
    clearTimeout(entry.timer);
    keepText(documentId, entry);
  }
  const ids = [...table.keys()];
  table.clear();
  ids.forEach(leaveText);
  ids.forEach(tell);
});

askBeforeClosing(() => table.size > 0);

function tell(documentId: string) {
  for (const listener of listeners.get(documentId) ?? []) listener();
}

function setError(documentId: string, entry: Unsaved, error: string | null) {
  if (entry.status.error !== error) entry.status = { unsaved: true, error };
  tell(documentId);
}

/** What the person typed last, if it may not be saved yet. */
export const unsavedContent = (documentId: string): string | undefined => table.get(documentId)?.content;

function begin(documentId: string, text: KeptText): Unsaved {
  const entry: Unsaved = { ...text, inTurn: oneByOne(), sent: 0, taken: 0, status: { unsaved: true, error: null } };
  table.set(documentId, entry);
  keepText(documentId, entry);
  tell(documentId);
  return entry;
}

/** Saves what the app was closed over. */
export function saveLeftDocuments(client: Client, owner: string): void {
  takeLeftTexts(owner, (documentId, text) => {
    begin(documentId, text).isLeft = true;
    saveNow(client, documentId);
  });
}

/** `over` is the text that was changed. */
export function saveSoon(client: Client, documentId: string, content: string, over: string): void {
  const entry = table.get(documentId) ?? begin(documentId, { content, over });
  entry.content = content;
  entry.isLeft = false;
  entry.above = undefined;
  clearTimeout(entry.timer);
  entry.timer = setTimeout(() => saveNow(client, documentId), SAVE_DELAY_MS);
}

/** Sends what is not saved yet, unless it is on its way already. */
export function saveNow(client: Client, documentId: string): void {
  const entry = table.get(documentId);
  if (!entry) return;
  clearTimeout(entry.timer);
  entry.timer = undefined;
  const { content } = entry;
  keepText(documentId, entry);
  if (content === entry.sending && entry.taken < entry.sent && entry.status.error === null) return;

  const mine = ++entry.sent;
  entry.sending = content;
  const isNewest = () => table.get(documentId) === entry && entry.sent === mine;
  const fail = (error: string) => {
    if (!isNewest()) return;
    setError(documentId, entry, error);
    if (!listeners.has(documentId)) tellFailure("Couldn't save your changes", error);
  };
  const write = async () => {
    const known = [entry.over, entry.onItsWay, content];
    const noteAbove = (above: string) => {
      if (!entry.isLeft) return;
      entry.above = above;
      keepText(documentId, entry);
    };
    if (entry.isLeft && (await keepBeneath(client, documentId, known, entry, noteAbove))) return;
    // A save that is refused and tried again must not tell of the same text once more.
    entry.over = (await keepOtherText(client, documentId, known)) ?? entry.over;
    entry.onItsWay = content;
    if (table.get(documentId) === entry) keepText(documentId, entry);
    await client.mutation(threadApi.documents.updateDocumentContent, { documentId, content });
    entry.over = content;
  };
  const saving = entry.inTurn(async () => {
    // A newer text goes in its place.
    while (isNewest()) {
      try {
        return await write();
      } catch (error) {
        // Somebody else may have written before the next connection, so it begins with looking again.
        if (!isCutOff(error)) throw error;
      }
    }
  });
  tellWhenLate(client, saving, fail).then(
    () => {
      entry.taken = Math.max(entry.taken, mine);
      if (!isNewest()) return;
      if (entry.timer === undefined && entry.content === content) {
        table.delete(documentId);
        dropText(documentId);
        tell(documentId);
      } else {
        keepText(documentId, entry);
        setError(documentId, entry, null);
      }
    },
    (failure: unknown) => {
      fail(describeConvexError(failure));
      if (!isDocumentGoneError(failure) || !isNewest()) return;
      dropText(documentId);
      if (!listeners.has(documentId)) table.delete(documentId);
    },
  );
}

/** For whoever needs a document saved without showing it. */
export function useSaveNow() {
  const client = useConvex();
  return (documentId: string) => saveNow(client, documentId);
}

function follow(documentId: string, listener: () => void) {
  const others = listeners.get(documentId) ?? new Set();
  listeners.set(documentId, others.add(listener));
  return () => {
    others.delete(listener);
    if (others.size === 0) listeners.delete(documentId);
  };
}

/** Saves a document while it is open, and at once when it closes or the app is left. */
export function useDocumentSaves(documentId: string) {
  const client = useConvex();
  const subscribe = useCallback((listener: () => void) => follow(documentId, listener), [documentId]);
  const read = () => table.get(documentId)?.status ?? SAVED;
  const status = useSyncExternalStore(subscribe, read, read);

  useEffect(() => {
    // What failed is tried again when the document is opened again.
    if (table.get(documentId)?.status.error) saveNow(client, documentId);
    const stop = appState.subscribe(() => {
      if (appState.get() !== 'active') saveNow(client, documentId);
    });
    return () => {
      stop();
      saveNow(client, documentId);
    };
  }, [client, documentId]);

  return { status, save: (content: string, over: string) => saveSoon(client, documentId, content, over) };
}
