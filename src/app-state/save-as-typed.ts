import type { ConvexReactClient } from 'convex/react';
import { useEffect, useMemo } from 'react';

import { describeConvexError } from '@/foundation/backend/errors';
import { upToDate } from '@/foundation/backend/line';
import { useBetweenWords } from '@/foundation/between-words';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStorePart } from '@/foundation/store';
import { tellFailure } from '@/foundation/tell-failure';
import { appState } from '@/platform/app-state';

import { begunWords, endWords, partsOf, useWords, writeWords, type Place, type Words } from './begun-words';
import { areSaved, lastSaveOf, saveWords, withOthers, type LastSave, type SavedText } from './self-saving';

/** From the last letter until the text is sent. */
export const SAVE_AFTER_MS = 800;
/** Another device may have written over what has just been saved. */
const LOOKS_AGAIN_MS = 2000;

/** Texts of one kind of field. */
interface Kind {
  /** Said when the backend refuses one whose field has gone, such as "Couldn't save the instructions". */
  failed: string;
  saved: (client: ConvexReactClient, place: Place) => SavedText;
}

export interface SaveStatus {
  step: 'idle' | 'saving' | 'saved' | 'failed';
  /** Why the last try failed, until one succeeds. */
  error: string | null;
}

const IDLE: SaveStatus = { step: 'idle', error: null };

const KINDS = new Map<string, Kind>();
const statuses = createStore<ReadonlyMap<string, SaveStatus>>(new Map());
/** By place, the text that was seen to last, and the timer of one that is still to be saved or looked at. */
const minded = new Map<string, { text: string; timer?: ReturnType<typeof setTimeout> }>();
/** The places from which a text is on its way. */
const sending = new Set<string>();
/** Where somebody has written in this run of the app. Other words are left from an earlier one. */
const written = new Set<string>();
const fields = new Map<string, number>();
let client: ConvexReactClient | null = null;

forgetOnSignOut('texts that wait to be saved', () => {
  stopMinding();
  sending.clear();
  written.clear();
  fields.clear();
  statuses.set(new Map());
});

/** To be called by the module that has the field. From then on whatever is written there is saved. */
export const savesAsTyped = (kind: string, how: Kind): void => void KINDS.set(kind, how);

const kindOf = (at: string) => KINDS.get(partsOf(at).kind);

const statusOf = (at: string) => statuses.get().get(at) ?? IDLE;

function setStep(at: string, step: SaveStatus['step'], error = step === 'saved' ? null : statusOf(at).error) {
  if (statusOf(at).step !== step || statusOf(at).error !== error) statuses.set((all) => new Map(all).set(at, { step, error }));
}

function wait(at: string, text: string, ms: number) {
  clearTimeout(minded.get(at)?.timer);
  minded.set(at, { text, timer: setTimeout(() => void save(at), ms) });
}

function stopMinding() {
  for (const { timer } of minded.values()) clearTimeout(timer);
  minded.clear();
}

/** Follows all such texts over this client, also those that an earlier run has left. Gives what ends that. */
export function followTyping(next: ConvexReactClient): () => void {
  client = next;
  stopMinding();
  const look = () => {
    const all = begunWords.get();
    for (const at of minded.keys()) if (!all.has(at)) forget(at);
    for (const { at, text, savesItself, more } of all.values()) {
      if (!savesItself || minded.get(at)?.text === text) continue;
      if (written.has(at)) setStep(at, 'idle');
      // The app was closed before it had looked again.
      if (!written.has(at) && more?.isThere) return endWords(at);
      wait(at, text, written.has(at) ? SAVE_AFTER_MS : 0);
    }
  };
  const stops = [begunWords.subscribe(look), appState.subscribe((state) => state !== 'active' && [...minded.keys()].forEach(saveNow))];
  look();
  return () => {
    stops.forEach((stop) => stop());
    stopMinding();
    client = null;
  };
}

function forget(at: string) {
  clearTimeout(minded.get(at)?.timer);
  minded.delete(at);
  written.delete(at);
}

/** Saves what isn't saved yet, without waiting for a pause. */
export function saveNow(at: string): void {
  if (areSaved(begunWords.get().get(at))) return;
  clearTimeout(minded.get(at)?.timer);
  void save(at);
}

const onceThereIsALine = (line: ConvexReactClient, saved: SavedText): SavedText => ({ ...saved, look: () => upToDate(line).then(saved.look) });

async function save(at: string): Promise<void> {
  const now = () => begunWords.get().get(at);
  const words = now();
  const kind = kindOf(at);
  if (!client || !words || !kind) return;
  const { text, threadId, passing, savesItself } = words;
  const isNews = !areSaved(words);
  if (isNews) setStep(at, 'saving');
  minded.set(at, { text });
  // What is on its way takes this along, or looks for it when it has arrived.
  if (sending.has(at)) return;
  sending.add(at);
  let hasFailed = false;
  try {
    await saveWords(onceThereIsALine(client, kind.saved(client, { at, threadId, passing, savesItself })), () => !written.has(at));
    if (isNews && areSaved(now())) setStep(at, 'saved');
  } catch (error) {
    hasFailed = true;
    fail(at, kind, error);
  }
  sending.delete(at);
  const last = now();
  if (last && lastSaveOf(last)?.isThere) wait(at, last.text, LOOKS_AGAIN_MS);
  // What was refused isn't tried again by itself. Another text may have gone there, and this one have come back since.
  else if (last && (!hasFailed || last.text !== text) && !areSaved(last)) wait(at, last.text, SAVE_AFTER_MS);
}

function fail(at: string, { failed }: Kind, error: unknown) {
  // It has been saved, and only the second look has failed.
  if (areSaved(begunWords.get().get(at))) return endWords(at);
  const message = describeConvexError(error);
  setStep(at, 'failed', message);
  if (!fields.get(at)) tellFailure(failed, message);
}

/** What a field has shown, and over what: the text that was stored then, but for what both have changed. */
export interface Shown {
  text: string;
  over: string;
}

/** What is stored, with what is written here on top of it. */
export function shownWith(words: Words | undefined, stored: string): Shown {
  if (!words) return { text: stored, over: stored };
  const save = lastSaveOf(words);
  // A save is known of a moment before the screen has the text that it left.
  const { text, ground } = withOthers(words, save && stored === save.before ? save.as : stored);
  return { text, over: ground };
}

/** The person has made this text from what was shown. */
export function typeOver(place: Place, text: string, from: Shown): void {
  const words = begunWords.get().get(place.at);
  const isWithOthers = words?.text !== from.text;
  const save = words && lastSaveOf(words);
  written.add(place.at);
  writeWords(
    { ...place, savesItself: true },
    { text, more: save && { ...(isWithOthers ? shownSave(words, save, from) : save), isThere: undefined }, ...(isWithOthers && { over: from.over }) },
  );
}

/** The last save as it stands beneath a text that was shown with what others have written. */
function shownSave(words: Words, { sent, before }: LastSave, from: Shown): LastSave {
  const shown = sent === words.text ? from.text : withOthers({ ...words, text: sent }, from.over).text;
  return { sent: shown, as: shown, before };
}

/** Has the field that shows a text say whether that is saved. Whoever leaves it has it saved. */
export function useSaveStatus(at: string): SaveStatus {
  useEffect(() => {
    fields.set(at, (fields.get(at) ?? 0) + 1);
    if (statusOf(at).step === 'saved') setStep(at, 'idle');
    return () => {
      fields.set(at, (fields.get(at) ?? 1) - 1);
      saveNow(at);
    };
  }, [at]);
  return useStorePart(statuses, () => statusOf(at));
}

/** A field whose text is saved as it is typed. `stored` is followed, also while one writes. */
export function useSavedText(place: Place, stored: string) {
  const status = useSaveStatus(place.at);
  const words = useWords(place.at);
  const [shown, show] = useBetweenWords(useMemo(() => shownWith(words, stored), [words, stored]));
  const type = (text: string) => {
    typeOver(place, text, shown);
    show({ text, over: shown.over });
  };
  return { text: shown.text, type, status };
}
