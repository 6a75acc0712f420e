import { createFollowers } from '@/foundation/followers';
import { forgetOnSignOut } from '@/foundation/forget-user';

import { sameValue, type UiValue } from './ui-values';

/** What people set in an interactive block of a reply, by control. */
export type BlockState = ReadonlyMap<string, UiValue>;

const MOST_BLOCKS = 120;

const EMPTY: BlockState = new Map();

/**
 * What the backend hasn't confirmed, and nothing else: a value leaves as soon as the saved one shows in its place. Those of
 * locked threads are never saved, so they stay until the app ends. In the order in which the blocks were last written.
 */
const states = new Map<string, BlockState>();
const followers = createFollowers();

forgetOnSignOut('blocks of replies', () => {
  const held = [...states.keys()];
  states.clear();
  for (const block of held) followers.tell(block);
});

/** The same map until something changes. */
export const readBlockState = (block: string): BlockState => states.get(block) ?? EMPTY;

export function writeBlockState(block: string, values: BlockState): void {
  const state = readBlockState(block);
  if ([...values].every(([key, value]) => state.has(key) && sameValue(state.get(key), value))) return;
  states.delete(block);
  states.set(block, new Map([...state, ...values]));
  forgetOldest();
  followers.tell(block);
}

export function dropBlockState(block: string, keys: readonly string[]): void {
  const state = readBlockState(block);
  const rest = new Map([...state].filter(([key]) => !keys.includes(key)));
  if (rest.size === state.size) return;
  if (rest.size > 0) states.set(block, rest);
  else states.delete(block);
  followers.tell(block);
}

export const subscribeBlockState = followers.follow;

/** Whether any screen follows the block. */
export const isBlockShown = followers.has;

function forgetOldest() {
  for (const block of states.keys()) {
    if (states.size <= MOST_BLOCKS) return;
    if (!isBlockShown(block)) states.delete(block);
  }
}
