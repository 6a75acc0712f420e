import { forgetOnSignOut } from '@/foundation/forget-user';
import { keepEqual } from '@/foundation/keep-equal';
import { createStore, useStorePart } from '@/foundation/store';
import { pullKey, type PullCard } from '@/message/pull-card';

import type { PullDetail } from '../records/detail';

type Heard = Pick<PullCard, 'title' | 'state' | 'additions' | 'deletions'>;

/** What the host has told of pull requests since their cards were written, each with the state that its card names. */
const heardPulls = createStore<ReadonlyMap<string, { written: PullCard['state']; now: Heard }>>(new Map());

forgetOnSignOut('pull requests heard of', () => heardPulls.set(new Map()));

export function hearOfPull(card: PullCard, { title, state, draft, added, removed }: PullDetail): void {
  const now: Heard = { title, state: state === 'open' && draft ? 'draft' : state, additions: added, deletions: removed };
  heardPulls.set((all) => keepMap(all, pullKey(card), { written: card.state, now }));
}

function keepMap<T>(all: ReadonlyMap<string, T>, key: string, fresh: T): ReadonlyMap<string, T> {
  const kept = keepEqual<T>(all.get(key), fresh);
  return kept === all.get(key) ? all : new Map(all).set(key, kept);
}

/** The card as things stand now. One that was written anew since then knows better, but no merge is taken back. */
export function useHeardPull(card: PullCard): PullCard {
  const heard = useStorePart(heardPulls, (all) => all.get(pullKey(card)));
  const holds = heard && (heard.written === card.state || heard.now.state === 'merged');
  return holds ? { ...card, ...heard.now } : card;
}
