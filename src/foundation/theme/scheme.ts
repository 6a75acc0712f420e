import { useSyncExternalStore } from 'react';

import { colorScheme } from '@/platform/color-scheme';

import type { Scheme } from './palettes';

const followers = new Set<() => void>();
let stopWatching: (() => void) | null = null;

/**
 * Has every screen read the scheme again. Whoever forces or releases the app's scheme calls this, as the phone reports
 * only its own changes.
 */
export function schemeChanged() {
  for (const follower of followers) follower();
}

/** One listener on the phone's changes serves all followers. */
export function followScheme(follower: () => void) {
  followers.add(follower);
  stopWatching ??= colorScheme.watch(schemeChanged);

  return () => {
    followers.delete(follower);
    if (followers.size > 0) return;
    stopWatching?.();
    stopWatching = null;
  };
}

export function useScheme(): Scheme {
  return useSyncExternalStore(followScheme, colorScheme.get, colorScheme.get);
}
