import type { ConvexReactClient } from 'convex/react';

import { isCutOff } from '@/foundation/backend/errors';
import { inTime } from '@/foundation/backend/in-time';
import { withTakeBack } from '@/foundation/backend/over-this-connection';
import { connectionOf } from '@/foundation/backend/tell-when-late';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';

import { noteMove, placeNow } from './place';

interface Press<Result> {
  /** What is pressed and on what, such as `branch MESSAGE`. While it runs, a second press of the same name joins it. */
  name: string;
  /** Said after a moment, such as "Branching off…". Left out where something else shows that the press was taken. */
  says?: string;
  /**
   * For what deletes, publishes or buys. The client would hold the call until there is a connection, and strike what
   * nobody thinks of any more. So it is refused without one.
   */
  now?: boolean;
  /** Looks whether it was done, when the connection broke on the way. Undefined when that can't be seen. */
  look?: () => Promise<Result | undefined>;
}

type Client = Pick<ConvexReactClient, 'connectionState'>;

export const WAITING = 'Waiting for a connection…';

/** A press that shows nothing says so after this time. */
const SILENT_MS = 1000;
/** An app that was just opened needs a moment to connect. */
const CONNECTS_MS = 3000;
const LOOKS_EVERY_MS = 100;
/** A connection that is lost for longer leaves open what became of a call. */
const LOST_MS = 5000;

interface Running {
  result: Promise<unknown>;
  isHere: () => boolean;
}

const running = new Map<string, Running>();
const timers = new Set<ReturnType<typeof setTimeout>>();

/** What is said of the presses that take long, the last one last. */
export const slowPresses = createStore<readonly { words: string }[]>([]);

forgetOnSignOut('presses under way', () => {
  noteMove();
  running.clear();
  timers.forEach(clearTimeout);
  timers.clear();
  slowPresses.set([]);
});

/**
 * Does what a press asks for: once, where it was pressed, and in its time. `act` learns whether the person is still where
 * they pressed: only then may it open, copy or share anything once it has its answer.
 */
export function onePress<Result>(
  client: Client,
  press: Press<Result>,
  act: (isHere: () => boolean) => Promise<Result>,
): Promise<Result> {
  const { name, says } = press;
  const earlier = running.get(name);
  if (earlier) {
    earlier.isHere = placeNow();
    return earlier.result as Promise<Result>;
  }
  const mine: Running = { isHere: placeNow(), result: Promise.resolve() };
  running.set(name, mine);
  const stopSaying = says === undefined ? undefined : sayLater(says);
  const work = async () => act(() => mine.isHere());
  const result = (press.now ? doNow(client, press, work) : work()).finally(() => {
    stopSaying?.();
    // What still comes after the person was told of a failure opens nothing.
    mine.isHere = () => false;
    if (running.get(name) === mine) running.delete(name);
  });
  mine.result = result;
  return result;
}

function sayLater(words: string): () => void {
  const mine = { words };
  const timer = setTimeout(() => slowPresses.set((said) => [...said, mine]), SILENT_MS);
  timers.add(timer);
  return () => {
    clearTimeout(timer);
    timers.delete(timer);
    slowPresses.set((said) => (said.includes(mine) ? said.filter((other) => other !== mine) : said));
  };
}

async function doNow<Result>(client: Client, { look }: Press<Result>, work: () => Promise<Result>): Promise<Result> {
  let isSent = false;
  const send = () => {
    isSent = true;
    return unlessLost(client, work);
  };
  try {
    return await unlessOffline(client, send);
  } catch (error) {
    if (!isSent || !isCutOff(error)) throw error;
    const found = look && (await inTime(look()).catch(() => undefined));
    if (found !== undefined) return found;
    throw new Error('The connection dropped. Check whether that went through.', { cause: error });
  }
}

/** Acts at once where there is a connection, and not at all where there is none after a moment. */
export const unlessOffline = <Result>(client: Client, act: () => Promise<Result>): Promise<Result> =>
  connectionOf(client) === 'there' ? act() : connected(client).finally(sayLater(WAITING)).then(act);

/** Whoever has closed the client has left, and hears no more. */
const connected = (client: Client) =>
  new Promise<void>((resolve, reject) => {
    const began = Date.now();
    // Unlike others this clock goes on while the phone sleeps. Set back, it must not let the press wait longer.
    const isFresh = () => Math.abs(Date.now() - began) < CONNECTS_MS;
    const look = () => {
      const connection = connectionOf(client);
      if (connection === 'there') resolve();
      else if (connection === 'lost' && isFresh()) setTimeout(look, LOOKS_EVERY_MS);
      else if (connection === 'lost') reject(new Error('Offline'));
    };
    look();
  });

/**
 * Waits for a call, but not for a connection that broke on its way. What `work` calls at once isn't sent over a later one,
 * either. A phone that is back from its sleep connects anew within moments, so the time is taken from the clock, and looked at
 * often.
 */
const unlessLost = <Result>(client: Client, work: () => Promise<Result>) =>
  new Promise<Result>((resolve, reject) => {
    const began = Date.now();
    const isLate = () => Math.abs(Date.now() - began) >= LOST_MS;
    const { result, takeBack } = withTakeBack(client, work, isLate);
    let thereAt = began;
    const timer = setInterval(() => {
      const connection = connectionOf(client);
      // Its calls never end.
      if (connection === 'closed') return clearInterval(timer);
      if (connection === 'there') thereAt = Date.now();
      if (Math.abs(Date.now() - thereAt) < LOST_MS) return;
      clearInterval(timer);
      takeBack();
      reject(new Error('Connection lost'));
    }, LOOKS_EVERY_MS);
    void result.then(resolve, reject).finally(() => clearInterval(timer));
  });
