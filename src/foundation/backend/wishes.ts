import type { ConvexReactClient } from 'convex/react';
import { getFunctionName, type FunctionReference } from 'convex/server';

import { claimedFiles } from '../claimed-files';
import { dataOwner, forgetOnSignOut } from '../forget-user';
import { randomId } from '@/platform/random-id';
import { record, recordIn } from '../readers';
import { createStore } from '../store';
import { tellFailure } from '../tell-failure';
import { isThreadGoneError } from './errors';
import { freshAnswer } from './fresh-answer';
import { heldAnswer } from './held-answer';
import { untilDone } from './line';

/**
 * Settings that hold on every device. A wish shows at once wherever the query is read, and stays on the phone until the
 * backend has it, also over a closed app. The last one for a thing counts; what another device has set meanwhile stays.
 */
interface Kind<Args, Answer> {
  /** What the files of its wishes are known by. */
  name: string;
  /** Said when the backend refuses it, such as "Couldn't rename thread". */
  failed: string;
  send(client: ConvexReactClient, args: Args): Promise<unknown>;
  /** The query that shows it, and what it is about there. */
  query: FunctionReference<'query'>;
  of?: (args: Args) => Record<string, unknown>;
  about?: (args: Args) => string;
  /** The part of the answer that it sets, and the answer with it set. */
  read(answer: Answer, args: Args): unknown;
  show(answer: Answer, args: Args, madeAt: number): Answer;
  /** Asks whether this one stays, when another device has set it since. */
  keeps?: () => Promise<boolean>;
  /** Whether it may lie on the phone as it is. Otherwise it goes with the app. */
  isKept?: (client: ConvexReactClient, args: Args) => boolean;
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

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** Gives what makes such a wish. It settles when the backend has it, and fails when that refuses. */
export function createWish<Args, Answer>(kind: Kind<Args, Answer>): (client: ConvexReactClient, args: Args) => Promise<void> {
  KINDS.set(kind.name, kind as Kind<unknown, unknown>);
  const { name, about = () => '', read, show, query, of } = kind;
  return (client, args) => {
    const former = waiting.get().find((wish) => wish.name === name && about(wish.args as Args) === about(args));
    const held = heldAnswer(client, query, of?.(args) ?? {});
    // The former one may have arrived unseen.
    const answers = held === undefined ? [] : [held, ...(former ? [show(held, former.args as Args, former.madeAt)] : [])];
    const over = [...(former?.over ?? []), ...answers.map((answer) => read(answer, args)).filter((part) => part !== undefined)];
    const wish: Wish = { id: randomId(), name, args, madeAt: Date.now(), over };
    const path = pathOf(wish.id);
    files.hold(wish.id);
    if (path && kind.isKept?.(client, args) !== false) files.write(path, JSON.stringify(wish));
    waiting.set((all) => [...all.filter((each) => each !== former), wish]);
    if (former) forget(former);
    return grant(client, wish);
  };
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
        const answer = await freshAnswer(client, kind.query, kind.of?.(args) ?? {});
        const now = kind.read(answer, args);
        const isThere = isSame(now, kind.read(kind.show(answer, args, madeAt), args));
        if (!isWanted() || isThere) return true;
        const isMine = over.length === 0 || over.some((each) => isSame(each, now));
        return isMine || (await kind.keeps?.()) ? undefined : true;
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
    const isShown = kind && getFunctionName(kind.query) === getFunctionName(query) && isSame(kind.of?.(wish.args) ?? {}, args);
    return isShown ? kind.show(shown, wish.args, wish.madeAt) : shown;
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
      waiting.set((all) => [...all, wish]);
      // Nobody misses it when what it was about is gone.
      grant(client, wish, true).catch((error: unknown) => isThreadGoneError(error) || tellFailure(kind.failed, error));
    });
  }
}
