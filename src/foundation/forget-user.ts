import { dropAlerts } from '@/platform/alert';
import { secureStore } from '@/platform/secure-store';

import { attempt } from './attempt';

/**
 * What the phone holds of the person who is signed in, forgotten when they leave. Each owner of such a store says so
 * beside it: `forgetOnSignOut('draft', () => draft.set(''))`.
 */
interface Step {
  name: string;
  forget: () => void;
}

const steps: Step[] = [];
const lastSteps: Step[] = [];

/**
 * To be called where the module of the store loads. `last` is for what the other steps may still write to, such as
 * files.
 */
export function forgetOnSignOut(name: string, forget: () => void, when?: 'last'): void {
  (when === 'last' ? lastSteps : steps).push({ name, forget });
}

forgetOnSignOut('open questions', () => dropAlerts());

/** The id of the person whose data this phone holds. It outlives the app: a session can end while the app is closed. */
const OWNER = 'data-owner';

export function dataOwner(): string | null {
  return apart('whose data it is', () => secureStore.get(OWNER)) || null;
}

/** To be called before anything of the person is kept. */
export function noteDataOwner(userId: string): void {
  if (dataOwner() !== userId) apart('whose data it is', () => secureStore.set(OWNER, userId));
}

let usersLeft = 0;

/**
 * Settles only as long as the person who is here now is. What one of them has begun may end when the next one is signed
 * in, who must neither hear of it nor find it among their own.
 */
export function whileHere<T>(work: Promise<T>): Promise<T> {
  const before = usersLeft;
  const isHere = () => usersLeft === before;
  return new Promise((resolve, reject) => {
    work.then(
      (value) => isHere() && resolve(value),
      (error: unknown) => isHere() && reject(error as Error),
    );
  });
}

export function forgetUser(): void {
  usersLeft += 1;
  for (const { name, forget } of [...steps, ...lastSteps]) apart(name, forget);
  apart('whose data it is', () => secureStore.set(OWNER, ''));
}

/** One part that can't be forgotten must not keep the rest. */
const apart = <T>(name: string, work: () => T) => attempt(work, `Couldn't forget everything of the last account: ${name}.`);
