import { describeConvexError } from '@/foundation/backend/errors';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { keepEqual } from '@/foundation/keep-equal';

import { toEntries, toPicks, type StoreEntry } from './entries';

interface ReadyStore {
  status: 'ready';
  /** Apps and skills by name. */
  entries: readonly StoreEntry[];
  /** Today's, in the backend's order. */
  picks: readonly StoreEntry[];
}

export type StoreState = { status: 'loading' } | { status: 'signed-out' } | { status: 'failed'; message: string } | ReadyStore;

export const LOADING: StoreState = { status: 'loading' };
export const SIGNED_OUT: StoreState = { status: 'signed-out' };

/** What the backend has answered to each question: undefined for nothing yet, an Error for a failure. */
interface StoreAnswers {
  apps: unknown;
  skills: unknown;
  picks: unknown;
}

interface Derived extends StoreAnswers {
  state: ReadyStore;
}

let latest: Derived | undefined;
forgetOnSignOut('the store', () => void (latest = undefined));

/** What is on offer. All who follow the store share one state, and an entry stays the same as long as nothing in it changes. */
export function catalogueOf({ apps, skills, picks }: StoreAnswers): StoreState {
  const failed = [apps, skills].find((answer) => answer instanceof Error);
  if (failed) return { status: 'failed', message: describeConvexError(failed) };
  if (apps === undefined || skills === undefined || picks === undefined) return LOADING;
  if (latest?.apps === apps && latest.skills === skills && latest.picks === picks) return latest.state;

  const entries = keepEqual(latest?.state.entries, toEntries(apps, skills));
  const state: ReadyStore = { status: 'ready', entries, picks: picks instanceof Error ? [] : toPicks(picks, entries) };
  latest = { apps, skills, picks, state };
  return state;
}
