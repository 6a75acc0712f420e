import type { ConvexReactClient } from 'convex/react';

import { describeConvexError } from '@/foundation/backend/errors';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';
import { showAlert } from '@/platform/alert';
import { projectsApi } from '@/thread-data/projects';

const SAVE_AFTER_MS = 800;

export type SaveStatus = { kind: 'idle' | 'saving' | 'saved' } | { kind: 'failed'; message: string };

const IDLE: SaveStatus = { kind: 'idle' };

export type InstructionsDraft = ReturnType<typeof createDraft>;

/** Those with a text that is not stored yet, by project. They outlive their field, which may open again. */
const unsaved = new Map<string, InstructionsDraft>();

forgetOnSignOut('instructions of projects', () => {
  for (const draft of unsaved.values()) draft.drop();
  unsaved.clear();
});

/** What is written for a project, or else what is stored. */
export const instructionsDraft = (client: ConvexReactClient, projectId: string, stored: string): InstructionsDraft =>
  unsaved.get(projectId) ?? createDraft(client, projectId, stored);

/** White space at the end makes no difference. */
const isSame = (one: string, other: string) => one.trimEnd() === other.trimEnd();

function createDraft(client: ConvexReactClient, projectId: string, stored: string) {
  const text = createStore(stored);
  const status = createStore(IDLE);
  /** As the backend has it, for all that is known here. */
  let saved = stored;
  let isSaving = false;
  /** Something was typed during a save. */
  let isWantedAgain = false;
  let isShown = false;
  let isDropped = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const isUntouched = () => isSame(text.get(), saved);

  /** The client knows it earlier than anything that is drawn. Undefined while nobody follows the project. */
  function storedNow(): string | undefined {
    try {
      return client.watchQuery(projectsApi.get, { projectId }).localQueryResult()?.instructions;
    } catch {
      return undefined;
    }
  }

  /** An untouched field follows what another device has written; what is typed here stays. */
  function takeStored(next: string) {
    if (isSame(next, saved)) return;
    const follows = !isSaving && isUntouched();
    saved = next;
    if (follows) text.set(next);
  }

  function flush() {
    clearTimeout(timer);
    if (isDropped) return;
    // What is stored once the save has ended may be something else again.
    if (isSaving) isWantedAgain = true;
    else if (!isUntouched()) void save(text.get());
    else if (status.get().kind === 'failed') status.set(IDLE);
  }

  async function save(sent: string) {
    isSaving = true;
    status.set({ kind: 'saving' });
    let failure: string | undefined;
    try {
      await client.mutation(projectsApi.setInstructions, { projectId, instructions: sent });
    } catch (error) {
      failure = describeConvexError(error);
    }
    isSaving = false;
    if (isDropped) return;
    // The same text is not tried twice: leaving a field asks for a save more than once.
    const again = isWantedAgain && text.get() !== sent;
    isWantedAgain = false;
    if (failure === undefined) {
      saved = sent;
      if (isUntouched()) status.set({ kind: 'saved' });
      // Another device may have written since.
      takeStored(storedNow() ?? sent);
    } else if (!again) {
      status.set({ kind: 'failed', message: failure });
      if (!isShown) showAlert('Couldn’t save the instructions', failure);
    }
    if (again) flush();
    if (!isSaving && isUntouched()) unsaved.delete(projectId);
  }

  const draft = {
    text,
    status,
    flush,

    type(next: string) {
      text.set(next);
      if (status.get().kind !== 'idle') status.set(IDLE);
      unsaved.set(projectId, draft);
      clearTimeout(timer);
      timer = setTimeout(flush, SAVE_AFTER_MS);
    },

    /** The project has changed. */
    follow() {
      const next = storedNow();
      if (next !== undefined) takeStored(next);
    },

    /** Its field is there. Gives the end of that, which saves. */
    show() {
      isShown = true;
      return () => {
        isShown = false;
        flush();
        if (!isSaving && isUntouched()) unsaved.delete(projectId);
      };
    },

    /** Nothing of it may be stored any more. */
    drop() {
      isDropped = true;
      clearTimeout(timer);
    },
  };
  return draft;
}
