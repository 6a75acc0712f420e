import { useAuth } from '@clerk/expo';
import { useConvex, type ConvexReactClient } from 'convex/react';
import { useEffect, useMemo, useSyncExternalStore } from 'react';

import { fieldOf, handOn } from '@/app-state/begun-words';
import { setValueSaver } from '@/app-state/hurry-values';
import { isThreadGoneError } from '@/foundation/backend/errors';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { threadApi } from '@/foundation/backend/thread-api';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { number, record } from '@/foundation/readers';
import { useStorePart } from '@/foundation/store';
import { tellFailure } from '@/foundation/tell-failure';
import { appState } from '@/platform/app-state';
import { saveValues, waitingValues } from '@/thread-data/block-values';
import { cachedRows } from '@/thread-data/cached-rows';
import { isLocalId } from '@/thread-data/chat-book';
import { editionWith } from '@/thread-data/editions';
import { hasLock, keepsWords, lockOf } from '@/thread-data/locks';
import { outbox } from '@/thread-data/outbox';

import { dropBlockState, readBlockState, subscribeBlockState, writeBlockState, type BlockState } from './block-state';
import { storedFrom, withWaiting } from './saved-blocks/changes';
import { indexControls, NO_CONTROLS, type ControlIndex } from './saved-blocks/controls';
import { takeSavedRows } from './saved-blocks/kept-cache';
import { readSaved, savedRef, savedRowsOf, savesRefused, subscribeSaved } from './saved-blocks/saved-rows';
import { createUiSync, type BlockChange, type Saved, type SyncTarget } from './saved-blocks/sending';
import type { UiNode } from './ui-node';

/**
 * What people set in the interactive blocks of replies. It shows at once, and the backend saves it for later and for
 * other devices.
 */
export const uiSync = createUiSync({
  onFailure: (error) => tellFailure('Couldn’t save your changes', error),
});

forgetOnSignOut('unsaved blocks', uiSync.forget);
setValueSaver(uiSync.flushAll);

const NOT_SAVED: Saved = { saved: 0, current: false };

async function saveUiStates(
  client: ConvexReactClient,
  userId: string | null | undefined,
  threadId: string,
  messageId: string,
  changes: BlockChange[],
): Promise<Saved> {
  // The changes carry words of the reply and of the person, which leave the phone only sealed in a locked thread.
  if (savesRefused(threadId) || hasLock(lockOf(client, threadId))) return NOT_SAVED;
  const answer = await saveValues(client, { threadId, messageId }, changes, savedRowsOf(threadId));
  const saved = number(record(answer)?.saved) ?? 0;
  const rows = heldAnswer(client, threadApi.uiState.listForThread, { threadId });
  if (!Array.isArray(rows)) return { saved, current: false };
  takeSavedRows(userId, threadId, rows);
  return { saved, current: true };
}

/** Whether a reply has been deleted, or written anew since it was this edition. */
function isOver(client: ConvexReactClient, threadId: string, messageId: string, edition: string): boolean {
  const rows = cachedRows(client, threadId);
  const row = rows?.find(({ id }) => id === messageId);
  return rows !== undefined && !hasLock(lockOf(client, threadId)) && (!row || (edition !== messageId && editionWith(messageId, row.streamId) !== edition));
}

function isDeleted(client: ConvexReactClient, threadId: string): boolean {
  try {
    client.watchQuery(threadApi.messages.listForThread, { threadId }).localQueryResult();
    return false;
  } catch (error) {
    return isThreadGoneError(error);
  }
}

/** Hands on what is still being typed in a block that has gone: all else is saved by then. */
function endBlock(block: string, threadId: string | null, messageId: string, { byKey }: ControlIndex): void {
  const left = [...readBlockState(block)];
  uiSync.drop(block);
  dropBlockState(block, left.map(([key]) => key));
  const typed = left.filter(([key, value]) => byKey.get(key)?.kind === 'input' && typeof value === 'string');
  handOn(typed.map(([, text]) => ({ at: fieldOf('block', messageId), threadId, text: String(text) })), threadId ? 'The reply has changed meanwhile' : 'This chat was deleted meanwhile');
}

export interface BlockPlace {
  /** Null in a chat that has no thread yet. */
  threadId: string | null;
  messageId: string;
  /** Names this edition of the reply: what was set in a former one is gone. */
  edition?: string;
  /** Where the block begins in the reply's text. */
  start: number;
  /** The message no longer changes. */
  settled: boolean;
}

/** The values of a block's controls. `indexed` tells that the block is written to its end. */
export function useBlockState(
  { threadId, messageId, edition = messageId, start, settled }: BlockPlace,
  nodes: readonly UiNode[],
  indexed: boolean,
) {
  const client = useConvex();
  const { userId } = useAuth();
  const block = savedRef(edition, start);
  const isLocal = isLocalId(messageId);
  const savedBlock = isLocal ? null : savedRef(messageId, start);

  const local = useSyncExternalStore(
    (listener) => subscribeBlockState(block, listener),
    () => readBlockState(block),
  );
  const saved = useSyncExternalStore(
    (listener) => subscribeSaved(savedBlock, listener),
    () => readSaved(savedBlock),
  );

  // A new index or target sends what waits, so they change only when they must.
  const index = useMemo(() => (indexed ? indexControls(nodes) : NO_CONTROLS), [indexed, nodes]);
  const target = useMemo((): SyncTarget | null => {
    if (threadId === null || isLocal || !settled || !indexed) return null;
    return { block: start, send: (changes) => saveUiStates(client, userId, threadId, messageId, changes) };
  }, [client, userId, threadId, messageId, isLocal, start, settled, indexed]);

  useEffect(() => {
    if (!target || threadId === null) return;
    uiSync.adopt(block, target, index);
    // Nothing of a temporary chat is kept anywhere else.
    const isKept = keepsWords(client, threadId);
    return () => {
      if (isKept && isDeleted(client, threadId)) endBlock(block, null, messageId, index);
      else if (isOver(client, threadId, messageId, edition)) endBlock(block, threadId, messageId, index);
      else uiSync.flush(block);
    };
  }, [client, threadId, messageId, edition, block, target, index]);

  const set = (values: BlockState) => {
    writeBlockState(block, values);
    if (!target) return;
    for (const [key, value] of values) {
      const control = index.byKey.get(key);
      if (control) uiSync.change(block, target, control, value);
    }
  };
  const waiting = useStorePart(outbox, (entries) => waitingValues(entries, messageId, edition));
  const stored = useMemo(
    () => storedFrom(index, withWaiting(saved, waiting, start), local),
    [index, saved, waiting, start, local],
  );
  return { stored, set };
}

/** Sends what waits when the person leaves the app: its timers may not run any more. */
export function useSaveUiOnLeaving() {
  useEffect(
    () =>
      appState.subscribe((state) => {
        if (state !== 'active') uiSync.flushAll();
      }),
    [],
  );
}
