import { isCutOff } from '@/foundation/backend/errors';
import { inTime } from '@/foundation/backend/in-time';
import { isLineLost } from '@/foundation/backend/line';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';

import { noteMove, placeNow } from './place';

interface Press<Result> {
  /** What is pressed and on what, such as `branch MESSAGE`. While it runs, a second press of the same name joins it. */
  name: string;
  /** Said after a moment, such as "Branching off…". Left out where something else shows that the press was taken. */
  says?: string;
  /** Looks whether it was done, when the connection broke on the way. Undefined when that can't be seen. */
  look?: () => Promise<Result | undefined>;
}

export const WAITING = 'Waiting for a connection…';

/** A press that shows nothing says so after this time. */
const SILENT_MS = 1000;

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
export function onePress<Result>(press: Press<Result>, act: (isHere: () => boolean) => Promise<Result>): Promise<Result> {
  const { name, says } = press;
  const earlier = running.get(name);
  if (earlier) {
    earlier.isHere = placeNow();
    return earlier.result as Promise<Result>;
  }
  const mine: Running = { isHere: placeNow(), result: Promise.resolve() };
  running.set(name, mine);
  const words = isLineLost() ? WAITING : says;
  const stopSaying = words === undefined ? undefined : sayLater(words);
  const work = async () => act(() => mine.isHere());
  const lookFor = async (error: unknown) => {
    const found = press.look && isCutOff(error) ? await inTime(press.look()).catch(() => undefined) : undefined;
    if (found === undefined) throw error;
    return found;
  };
  const result = work().catch(lookFor).finally(() => {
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
