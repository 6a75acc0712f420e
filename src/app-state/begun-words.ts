import { useEffect } from 'react';

import type { SentAttachment } from '@/foundation/backend/message-parts';
import { claimedFiles } from '@/foundation/claimed-files';
import { dataOwner, forgetOnSignOut } from '@/foundation/forget-user';
import { record, recordIn, text } from '@/foundation/readers';
import { createStore, useStorePart } from '@/foundation/store';
import { appState } from '@/platform/app-state';
import { askBeforeClosing } from '@/platform/hold-page';
import { randomId } from '@/platform/random-id';

import { lockJudge, judgedLock, type Lock } from './thread-lock';

/** Where words are written. */
export interface Place {
  /** Names the field, such as "edit MESSAGE". */
  at: string;
  /** The thread that they belong to: they wait behind its lock. */
  threadId?: string | null;
  /** They go with the app, as in a temporary chat. */
  passing?: boolean;
  /** They are saved as they are typed: who signs out finds them again, as nobody else could send them. */
  savesItself?: boolean;
  /** The chat that they have come back to, if they were taken into hand there. */
  home?: Place;
}

export interface Words {
  text: string;
  /** What stood there when they were begun. */
  over?: string;
  /** Those that are stored by now outlive the app, with the face that they are drawn with. */
  files?: readonly { sent?: SentAttachment; face?: string }[];
  /** What else their field needs to stand as it stood, in plain JSON. */
  more?: Readonly<Record<string, unknown>>;
}

export interface Begun extends Words, Place {
  /** Another one whenever other hands than the person's have changed the text. Names its file. */
  id: string;
  madeAt: number;
  owner: string | null;
  lock: Lock;
}

const WRITE_AFTER_MS = 500;

/** By place, everything that a person has begun and not sent. */
const begun = createStore<ReadonlyMap<string, Begun>>(new Map());
/** By id, whose folder has a file that is older than the words. */
const touched = new Map<string, string>();
let timer: ReturnType<typeof setTimeout> | undefined;

// Their files wait for their person. Before those are let go of, which the next line sees to.
forgetOnSignOut('begun words', () => {
  writeNow();
  begun.set(new Map());
});
const files = claimedFiles('begun-v1');

export const begunWords: Pick<typeof begun, 'get' | 'subscribe'> = begun;

const saysNothing = (words: Words) =>
  words.text.trim() === (words.over ?? '').trim() && !words.files?.length && !Object.keys(words.more ?? {}).length;
const isKept = ({ lock, passing, owner }: Begun) => lock === 'plain' && !passing && owner !== null;

// Nothing else has to ask: what a field has begun is known here.
askBeforeClosing(() => {
  writeNow();
  return [...begun.get().values()].some((each) => !saysNothing(each) && !(isKept(each) && each.files?.every(({ sent }) => sent) !== false));
});
appState.subscribe((state) => state !== 'active' && writeNow());
lockJudge.subscribe(() => {
  for (const each of begun.get().values()) if (judgedLock(each.threadId) !== each.lock) put({ ...each, lock: judgedLock(each.threadId) });
});

/** Whether there is something that would be lost by signing out, here or in another tab. */
export const hasBegun = () =>
  [...begun.get().values(), ...waitingElsewhere()].some((each) => !saysNothing(each) && !(each.savesItself && isKept(each)));

/** What other tabs have written down, and what waits for a free place. */
function waitingElsewhere(): readonly Begun[] {
  const owner = dataOwner();
  if (owner === null) return [];
  return files.namesOf(owner).flatMap((id) => (files.isHeld(id) ? [] : (read(owner, id) ?? [])));
}

/** None while the lock of their thread is shut. */
export function wordsAt(at: string): Begun | undefined {
  const words = begun.get().get(at);
  return words?.lock === 'shut' ? undefined : words;
}

/** Follows the words of one field, wherever they come from. What was opened and not changed closes with it. */
export function useWords(at: string): Begun | undefined {
  useEffect(
    () => () => {
      const words = begun.get().get(at);
      if (words && saysNothing(words)) endWords(at);
    },
    [at],
  );
  return useStorePart(begun, () => wordsAt(at));
}

/** The person writes. */
export function writeWords(place: Place, change: Partial<Words>): void {
  const now = begun.get().get(place.at);
  put({ text: '', ...(now ?? fresh()), ...place, ...change, lock: judgedLock(place.threadId) });
}

/** They were sent, or given up. */
export function endWords(at: string): void {
  const words = begun.get().get(at);
  if (!words) return;
  touch(words);
  begun.set((all) => new Map([...all].filter(([each]) => each !== at)));
}

/** Both texts stay where two of them meet, the earlier one first. */
export const both = (earlier: string, later: string) =>
  later.trim() === '' || later === earlier ? earlier : earlier.trim() === '' ? later : `${earlier}\n${later}`;

/** Puts words back to where they were written. What was written there since stays. */
export function giveBack(place: Place, back: Words): void {
  const since = begun.get().get(place.at);
  const isFree = !since || saysNothing(since);
  if (since) endWords(place.at);
  put({
    ...back,
    ...(!isFree && {
      text: both(back.text, since.text),
      files: [...(back.files ?? []), ...(since.files ?? [])],
      more: back.more || since.more ? { ...back.more, ...since.more } : undefined,
    }),
    ...fresh(),
    ...place,
    lock: judgedLock(place.threadId),
  });
  // Whoever gives them back lets go of them.
  writeNow();
}

export function moveWords(from: string, to: Place): void {
  const words = begun.get().get(from);
  if (!words) return;
  endWords(from);
  const { text: moved, over, files: along, more } = words;
  if (!saysNothing(words)) giveBack(to, { text: moved, over, files: along, more });
}

/** Their field has gone, and not by the person's hand: they go on in another one, which says why. */
export function handOn(words: Begun, to: Place, why: string, text = words.text): void {
  endWords(words.at);
  const { over, files: along, passing } = words;
  if (!saysNothing({ text, over, files: along })) giveBack({ ...to, passing }, { text, files: along, more: { why } });
}

/** Takes up what former runs of the app have left. Where somebody writes by now it waits until that place is free. */
export function takeUpWords(owner: string): void {
  const left = files.namesOf(owner).map((id) => ({ id, madeAt: read(owner, id)?.madeAt ?? 0 }));
  for (const { id } of left.sort((one, other) => other.madeAt - one.madeAt)) {
    files.takeFree(id, () => {
      const words = read(owner, id);
      const there = words && begun.get().get(words.at);
      if (!words || (there && !saysNothing(there))) files.letGo(id);
      else put(words);
    });
  }
}

/** Who leaves by choice takes their words out of the phone. */
export function dropWords(owner: string): void {
  begun.set((all) => new Map([...all].filter(([, { savesItself }]) => savesItself)));
  for (const id of files.namesOf(owner)) if (!read(owner, id)?.savesItself) files.remove(files.pathOf(owner, id));
}

const fresh = () => ({ id: randomId(), madeAt: Date.now(), owner: dataOwner() });

function put(words: Begun) {
  touch(words);
  begun.set((all) => new Map(all).set(words.at, words));
}

function touch({ id, owner }: Begun) {
  if (owner === null) return;
  touched.set(id, owner);
  timer ??= setTimeout(writeNow, WRITE_AFTER_MS);
}

function writeNow() {
  clearTimeout(timer);
  timer = undefined;
  const now = new Map([...begun.get().values()].map((each) => [each.id, each]));
  const gone = [...touched].filter(([id]) => !write(now.get(id)));
  touched.clear();
  // Last, so that words on their way from one place to another are never nowhere.
  for (const [id, owner] of gone) {
    if (!files.isHeld(id)) continue;
    files.remove(files.pathOf(owner, id));
    files.letGo(id);
  }
}

/** Whether its file stays. */
function write(words: Begun | undefined): boolean {
  if (!words || saysNothing(words)) return false;
  // A file from before tells of it until somebody knows.
  if (words.lock === 'unknown') return true;
  if (!isKept(words)) return false;
  const { id, owner, at, threadId, savesItself, home, madeAt, text: written, over, more } = words;
  const stored = words.files?.flatMap(({ sent, face }) => (sent ? [{ sent, face }] : []));
  if (!files.isHeld(id)) files.hold(id);
  files.write(files.pathOf(owner!, id), JSON.stringify({ at, threadId, savesItself, home, madeAt, text: written, over, files: stored, more }));
  return true;
}

function read(owner: string, id: string): Begun | null {
  const { at, threadId, savesItself, home, madeAt, text: written, over, files: stored, more } = recordIn(files.read(files.pathOf(owner, id)) ?? '') ?? {};
  if (typeof at !== 'string' || typeof written !== 'string') return null;
  return {
    id,
    owner,
    at,
    threadId: text(threadId),
    savesItself: savesItself === true,
    home: (record(home) as Place | null) ?? undefined,
    madeAt: typeof madeAt === 'number' ? madeAt : 0,
    text: written,
    over: text(over),
    files: Array.isArray(stored) ? (stored as Words['files']) : undefined,
    more: (record(more) as Words['more']) ?? undefined,
    lock: judgedLock(text(threadId)),
  };
}
