import { whenThreadHost } from '@/app-state/thread-host';
import type { Tap } from '@/platform/notifications';

import { clearHome } from './clear-home';
import { threadOf } from './notification';

/** The kit tells of the tap that started the app more than once. */
let lastTap: string | null = null;
let stopWaiting = () => {};

/** Opens the thread of a tapped notification, as soon as the home screen stands and nothing lies over it any more. */
export function openTapped({ id, payload }: Tap): void {
  const threadId = threadOf(payload);
  if (!threadId || id === lastTap) return;
  lastTap = id;
  stopOpening();
  let isWanted = true;
  const stop = whenThreadHost(async (host) => {
    if ((await clearHome()) && isWanted) void host.openThread(threadId);
  });
  stopWaiting = () => {
    isWanted = false;
    stop();
  };
}

export const stopOpening = () => stopWaiting();
