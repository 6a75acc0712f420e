import type { ConvexReactClient } from 'convex/react';
import { getFunctionName, type FunctionReference } from 'convex/server';

import { randomId } from '@/platform/random-id';

import { claimedFiles } from '../claimed-files';
import { dataOwner, forgetOnSignOut } from '../forget-user';
import { jsonEqual } from '../json-equal';
import { record, recordIn } from '../readers';
import { createStore } from '../store';
import { tellFailure } from '../tell-failure';
import { isThreadGoneError } from './errors';
import { heldAnswer } from './held-answer';
import { untilDone } from './line';

/**
 * Settings that hold on every device. A wish shows at once wherever the query is read, and stays on the phone until the
 * backend has it, also over a closed app. The last one for a thing counts; what another device has set meanwhile stays.
 */
interface Wanted<Args> {
  /** What the files of its wishes are known by. */
  name: string;
  /** Said when the backend refuses it, such as "Couldn't rename thread". */
  failed: string;
  send(client: ConvexReactClient, args: Args): Promise<unknown>;
  /** The last wish about the same thing counts. */
  about?: (args: Args) => string;
  /** Whether it may lie on the phone as it is. Otherwise it goes with the app. */
  isKept?: (client: ConvexReactClient, args: Args) => boolean;
}

/** What is shown by something else than an answer of the backend, such as a pref. */
interface Unseen {
  query: null;
}

interface Seen<Args, Answer> {
  /** The query that shows it, and what that is asked. */
  query: FunctionReference<'query'>;
  of?: (args: Args) => Record<string, unknown>;
  /** The part of the answer that it sets, and the answer with it set. */
  read(answer: Answer, args: Args): unknown;
  show(answer: Answer, args: Args, madeAt: number): Answer;
  /**
   * What was there when it was made, where the person sees that in other answers than this one. Without a value in this
   * one nobody can tell what another device has set, and the wish is sent.
   */
  was?: (args: Args) => unknown;
  /** Other queries that show it, whatever they are asked. */
  elsewhere?: readonly Elsewhere<Args>[];
  /** Asks whether this one stays, when another device has set it since. */
  keeps?: (client: ConvexReactClient, args: Args) => Promise<boolean>;
}

type Kind<Args, Answer> = Wanted<Args> & (Seen<Args, Answer> | Unseen);

interface Elsewhere<Args> {
  query: FunctionReference<'query'>;
  show(answer: unknown, args: Args, asked: Record<string, unknown>): unknown;
}

interface Wish {
  id: string;
  name: string;
  args: unknown;
  madeAt: number;
  /** What was there when it was made, and what may be there by now. Anything else comes from another device. */
  over: readonly unknown[];
}

const KINDS = new Map<string, Kind<unknown, unknown>>();
const files = claimedFiles('wishes-v1');
const waiting = createStore<readonly Wish[]>([]);
forgetOnSignOut('settings on their way', () => waiting.set([]));

export const wishes: Pick<typeof waiting, 'get' | 'subscribe'> = waiting;

/** What is wished for the same thing as yet. */
function rivalOf({ name, args }: Pick<Wish, 'name' | 'args'>): Wish | undefined {
  const { about = () => '' } = KINDS.get(name) ?? {};
  return waiting.get().find((wish) => wish.name === name && about(wish.args) === about(args));
}

/** Gives what makes such a wish. It settles when the backend has it, and fails when that refuses. */
export function createWish<Args, Answer = unknown>(kind: Kind<Args, Answer>): (client: ConvexReactClient, args: Args) => Promise<void> {
  KINDS.set(kind.name, kind as Kind<unknown, unknown>);
  const { name } = kind;
  return (client, args) => {
    const former = rivalOf({ name, args });
    const over = kind.query ? [...(former?.over ?? []), ...setBefore(client, kind, args, former)] : [];
    const wish: Wish = { id: randomId(), name, args, madeAt: Date.now(), over };
    const path = pathOf(wish.id);
    files.hold(wish.id);
    if (path && kind.isKept?.(client, args) !== false) files.write(path, JSON.stringify(wish));
    waiting.set((all) => [...all.filter((each) => each !== former), wish]);
    if (former) forget(former);
    return grant(client, wish);
  };
}

/** What may be there by now, as far as this phone knows. */
function setBefore<Args, Answer>(client: ConvexReactClient, kind: Seen<Args, Answer>, args: Args, former?: Wish): readonly unknown[] {
  if (kind.was) return [kind.was(args)];
  const held: Answer | undefined = heldAnswer(client, kind.query, kind.of?.(args) ?? {});
  const now = held === undefined ? undefined : kind.read(held, args);
  if (held === undefined || now === undefined) return [];
  // The former wish may have arrived unseen.
  return former ? [now, kind.read(kind.show(held, former.args as Args, former.madeAt), args)] : [now];
}

const pathOf = (id: string) => {
  const owner = dataOwner();
  return owner && files.pathOf(owner, id);
};

function forget({ id }: Wish) {
  const path = pathOf(id);
  if (path) files.remove(path);
  files.letGo(id);
}

async function grant(client: ConvexReactClient, wish: Wish, isLeft = false): Promise<void> {
  const kind = KINDS.get(wish.name);
  if (!kind) return;
  const { args, madeAt, over } = wish;
  const isWanted = () => waiting.get().includes(wish);
  try {
    await untilDone(client, {
      isLeft,
      async look() {
        if (!kind.query) return isWanted() ? undefined : true;
        const answer = await client.query(kind.query, kind.of?.(args) ?? {});
        const now = kind.read(answer, args);
        const isThere = jsonEqual(now, kind.read(kind.show(answer, args, madeAt), args));
        if (!isWanted()) return true;
        if (kind.was && now === undefined) return undefined;
        if (isThere) return true;
        const isMine = over.length === 0 || over.some((each) => jsonEqual(each, now));
        return isMine || (await kind.keeps?.(client, args)) ? undefined : true;
      },
      call: async () => (isWanted() ? ((await kind.send(client, args)), true) : true),
    });
  } finally {
    if (isWanted()) {
      waiting.set((all) => all.filter((each) => each !== wish));
      forget(wish);
    }
  }
}

/** An answer as it shows, with what is wished and not there yet. */
export function withWishes<Q extends FunctionReference<'query'>>(query: Q, args: Q['_args'], answer: Q['_returnType'] | Error, all = waiting.get()): Q['_returnType'] | Error {
  if (answer === undefined || (answer as unknown) instanceof Error) return answer;
  return all.reduce<unknown>((shown, wish) => {
    const kind = KINDS.get(wish.name);
    const isIt = (other: FunctionReference<'query'>) => getFunctionName(other) === getFunctionName(query);
    if (!kind?.query) return shown;
    if (isIt(kind.query) && jsonEqual(kind.of?.(wish.args) ?? {}, args)) return kind.show(shown, wish.args, wish.madeAt);
    return kind.elsewhere?.find((each) => isIt(each.query))?.show(shown, wish.args, args) ?? shown;
  }, answer) as Q['_returnType'];
}

/** Takes those with such arguments off the phone's disk, whichever tab has made them. They hold on while the app runs. */
export function dropKeptWishes(isMeant: (args: Record<string, unknown>) => boolean): void {
  const owner = dataOwner() ?? '';
  for (const path of files.namesOf(owner).map((id) => files.pathOf(owner, id))) {
    const args = record(recordIn(files.read(path) ?? '')?.args);
    if (args && isMeant(args)) files.remove(path);
  }
}

/** Takes over what the last run of the app, or a tab that has closed, has left. */
export function takeUpWishes(client: ConvexReactClient): void {
  const owner = dataOwner();
  if (!owner) return;
  for (const id of files.namesOf(owner)) {
    files.takeOver(id, () => {
      const wish = recordIn(files.read(files.pathOf(owner, id)) ?? '') as unknown as Wish | null;
      const kind = wish && KINDS.get(wish.name);
      if (!kind) return files.letGo(id);
      const rival = rivalOf(wish);
      // Within the same millisecond, too, the app was left before this run began.
      if (rival && rival.madeAt >= wish.madeAt) return forget(wish);
      waiting.set((all) => [...all.filter((each) => each !== rival), wish]);
      if (rival) forget(rival);
      // Nobody misses it when what it was about is gone.
      grant(client, wish, true).catch((error: unknown) => isThreadGoneError(error) || tellFailure(kind.failed, error));
    });
  }
}
