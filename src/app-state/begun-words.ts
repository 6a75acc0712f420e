import { useEffect } from 'react';

import type { SentAttachment } from '@/foundation/backend/message-parts';
import { claimedFiles } from '@/foundation/claimed-files';
import { dataOwner, forgetOnSignOut } from '@/foundation/forget-user';
import { newsOf } from '@/foundation/merge-blocks';
import { record, recordIn, text } from '@/foundation/readers';
import { createStore, useStorePart } from '@/foundation/store';
import { tellFailure } from '@/foundation/tell-failure';
import { appState } from '@/platform/app-state';
import { askBeforeClosing } from '@/platform/hold-page';
import { randomId } from '@/platform/random-id';

import { lockJudge, judgedLock, type Lock } from './thread-lock';

/** Names a field: what is written there, and the ids of what it belongs to. Such names are made and read only here. */
export const fieldOf = (kind: string, ...ids: string[]) => [kind, ...ids].join(' ');

export function partsOf(at: string): { kind: string; id: string } {
  const [kind = '', ...ids] = at.split(' ');
  return { kind, id: ids.join(' ') };
}

/** Where words are written. */
export interface Place {
  /** Names the field: `fieldOf('edit', messageId)`. */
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

/** The words that the person takes along from chat to chat. */
export const ALONG = 'message';

export const newChatKey = () => `new:${randomId()}`;

interface Chat {
  threadId: string | null;
  /** Of a chat without a thread. */
  chatKey?: string;
  temporary?: boolean;
}

/** Where a chat keeps what has come back to it, and what is written in its thread behind a lock. Without a key it is a new one. */
export const placeOf = ({ threadId, chatKey = newChatKey(), temporary = false }: Chat): Place => ({
  at: fieldOf(ALONG, threadId ?? (temporary ? 'temporary' : chatKey)),
  threadId,
  passing: temporary,
});

export interface Words {
  text: string;
  /** What stood there when they were begun. */
  over?: string;
  /** Those that are stored by now outlive the app, with the face that they are drawn with. */
  files?: readonly { sent?: SentAttachment; face?: string }[];
  /** What else their field needs to stand as it stood, in plain JSON. */
  more?: Readonly<Record<string, unknown>>;
  /** What they begin with, if they were sent and have come back: messages that come back one after the other keep their order. */
  returned?: readonly { text: string; sentAt: number }[];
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
/** The ids of what the person is removing. */
const removing = new Set<readonly string[]>();

// Their files wait for their person. Before those are let go of, which the next line sees to.
forgetOnSignOut('begun words', () => {
  writeNow();
  begun.set(new Map());
  removing.clear();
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

/** All words of one kind, of which the id that they belong to passes the test. */
export const wordsOf = (kind: string, isOne: (id: string, words: Begun) => boolean): Begun[] =>
  [...begun.get().values()].filter((words) => partsOf(words.at).kind === kind && isOne(partsOf(words.at).id, words));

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

/** The same when messages that had been sent have come back to one of them, or to both. */
function inOrder(earlier: Words, later: Words): Pick<Words, 'text' | 'returned'> {
  const inOne = (parts: NonNullable<Words['returned']>) => parts.reduce((all, { text: part }) => both(all, part), '');
  const [first, second] = [earlier, later].map(({ text: all, returned = [] }) => {
    const sent = inOne(returned);
    // The person may have written in them since.
    return all.startsWith(sent) ? { returned, rest: all.slice(sent.length).replace(/^\n/, '') } : { returned: [], rest: all };
  });
  const returned = [...first!.returned, ...second!.returned].sort((one, other) => one.sentAt - other.sentAt);
  return { text: [first!.rest, second!.rest].reduce(both, inOne(returned)), returned };
}

/** Puts words back to where they were written. What was written there since stays. */
export function giveBack(place: Place, back: Words): void {
  const since = begun.get().get(place.at);
  const isFree = !since || saysNothing(since);
  if (since) endWords(place.at);
  put({
    ...back,
    ...(!isFree && {
      ...inOrder(back, since),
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
  const { text: moved, over, files: along, more, returned } = words;
  if (!saysNothing(words)) giveBack(to, { text: moved, over, files: along, more, returned });
}

const isOf = (ids: readonly string[], { at = '', threadId }: Partial<Place>) => ids.some((id) => id === threadId || at.split(' ').includes(id));

/** The person removes something, and what they had begun in it goes along. It stays until then, as the call may fail. */
export async function removeWithWords<T>(ids: readonly string[], remove: () => Promise<T>): Promise<T> {
  removing.add(ids);
  try {
    const answer = await remove();
    for (const words of begun.get().values()) if (isOf(ids, words)) endWords(words.at);
    return answer;
  } finally {
    removing.delete(ids);
  }
}

/**
 * The fields of these words have gone, and not by the person's hand. They go on in the message field of their thread, or of a
 * new chat, which says why. Of a text that saves itself that is what isn't saved yet. No secret may come here.
 */
export function handOn(lost: readonly (Words & Partial<Place>)[], why: string, threadId = lost[0]?.threadId ?? null): void {
  const all = lost.filter((words) => ![...removing].some((ids) => isOf(ids, words)));
  for (const { at } of all) if (at !== undefined) endWords(at);
  const told = all.filter(({ text: written, over, files: along }) => !saysNothing({ text: written, over, files: along }));
  const news = told.map(({ text: written, over = '', savesItself }) => (savesItself ? newsOf(over, written) : written)).reduce(both, '');
  const along = told.flatMap((words) => words.files ?? []);
  if (!news && along.length === 0) return;
  const to = placeOf({ threadId, temporary: told[0]!.passing });
  giveBack(to, { text: news, files: along, more: { why: `${why}. This is what you had written.` } });
  if (threadId === null && !to.passing) tellFailure(why, 'What you had written is in a new chat.');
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
