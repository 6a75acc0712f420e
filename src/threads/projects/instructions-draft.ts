import type { ConvexReactClient } from 'convex/react';

import { describeConvexError } from '@/foundation/backend/errors';
import { freshAnswer } from '@/foundation/backend/fresh-answer';
import { untilDone } from '@/foundation/backend/line';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';
import { tellFailure } from '@/foundation/tell-failure';
import { showAlert } from '@/platform/alert';
import { projectsApi } from '@/thread-data/projects';

import { keepInstructions, keptInstructions, type KeptInstructions } from './kept-instructions';

const SAVE_AFTER_MS = 800;

export type SaveStatus = { kind: 'idle' | 'saving' | 'saved' } | { kind: 'failed'; message: string };

const IDLE: SaveStatus = { kind: 'idle' };

type InstructionsDraft = ReturnType<typeof createDraft>;

/** Those with a text that is not stored yet, by project. They outlive their field, which may open again. */
const unsaved = new Map<string, InstructionsDraft>();

forgetOnSignOut('instructions of projects', () => {
  for (const draft of unsaved.values()) draft.drop();
  unsaved.clear();
});

/** White space at the end makes no difference. */
const isSame = (one: string, other: string) => one.trimEnd() === other.trimEnd();

/** What is written for a project, also in an earlier run of the app, or else what is stored. */
export function instructionsDraft(client: ConvexReactClient, projectId: string, stored: string): InstructionsDraft {
  const known = unsaved.get(projectId);
  if (known) return known;
  const kept = keptInstructions().get(projectId);
  if (!kept) return createDraft(client, projectId, stored);
  if (isSame(kept.text, stored)) {
    keepInstructions(projectId, null);
    return createDraft(client, projectId, stored);
  }
  const draft = createDraft(client, projectId, stored, kept);
  unsaved.set(projectId, draft);
  return draft;
}

/** Saves what the last run of the app could not. */
export async function saveKeptInstructions(client: ConvexReactClient): Promise<void> {
  for (const projectId of keptInstructions().keys()) {
    try {
      const project = await client.query(projectsApi.get, { projectId });
      if (project) instructionsDraft(client, projectId, project.instructions).flush();
      else keepInstructions(projectId, null);
    } catch (error) {
      console.warn("Couldn't save the instructions of a project.", error);
    }
  }
}

function createDraft(client: ConvexReactClient, projectId: string, stored: string, kept?: KeptInstructions) {
  const text = createStore(kept?.text ?? stored);
  const status = createStore(IDLE);
  /** As the backend has it, for all that is known here. */
  let saved = stored;
  /** On its way. */
  let sending: string | null = null;
  /** Something was typed during a save. */
  let isWantedAgain = false;
  let isShown = false;
  let isDropped = false;
  /** Another device has written since the app was closed: the person says which text stays. */
  let isContested = kept !== undefined && !kept.over.some((each) => isSame(each, stored));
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
    const follows = sending === null && isUntouched();
    saved = next;
    if (follows) text.set(next);
  }

  function flush() {
    clearTimeout(timer);
    if (isDropped || isContested) return;
    if (sending !== null || !isUntouched()) {
      keepInstructions(projectId, { text: text.get(), over: sending === null ? [saved] : [saved, sending] });
    }
    // What is stored once the save has ended may be something else again.
    if (sending !== null) isWantedAgain = true;
    else if (!isUntouched()) void save(text.get());
    else if (status.get().kind === 'failed') status.set(IDLE);
  }

  async function save(sent: string) {
    sending = sent;
    status.set({ kind: 'saving' });
    const over = [saved];
    let failure: string | undefined;
    try {
      await untilDone(client, {
        async look() {
          const now = (await freshAnswer(client, projectsApi.get, { projectId }))?.instructions ?? sent;
          isContested = !isSame(now, sent) && !over.some((each) => isSame(each, now));
          if (isContested) saved = now;
          return isContested || isSame(now, sent) || undefined;
        },
        call: async () => (await client.mutation(projectsApi.setInstructions, { projectId, instructions: sent }), true),
      });
    } catch (error) {
      failure = describeConvexError(error);
    }
    sending = null;
    if (isDropped) return;
    if (isContested) {
      status.set(IDLE);
      if (isShown) askWhichStays();
      return;
    }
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
      if (!isShown) tellFailure('Couldn’t save the instructions', failure);
    }
    if (again) flush();
    settle();
  }

  /** Forgets the draft when all of it is stored. */
  function settle() {
    if (isDropped || sending !== null || !isUntouched()) return;
    unsaved.delete(projectId);
    keepInstructions(projectId, null);
  }

  function askWhichStays() {
    const choose = (choice: string) => {
      if (!isContested) return;
      isContested = false;
      text.set(choice);
      flush();
      settle();
    };
    const mine = text.get();
    showAlert('Keep what you wrote?', 'It couldn’t be saved, and another device has changed these instructions since.', [
      { text: 'Use the other text', style: 'destructive', onPress: () => choose(saved) },
      { text: 'Keep mine', onPress: () => choose(mine) },
    ]);
  }

  const draft = {
    text,
    status,
    flush,

    type(next: string) {
      isContested = false;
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
      if (isContested) askWhichStays();
      return () => {
        isShown = false;
        flush();
        settle();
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
