import { whenThreadHost } from '@/app-state/thread-host';
import type { Tap } from '@/platform/notifications';

import { threadOf } from './notification';

/** The kit tells of the tap that started the app more than once. */
let lastTap: string | null = null;
let stopWaiting = () => {};

/** Opens the thread of a tapped notification, as soon as the home screen stands. */
export function openTapped({ id, payload }: Tap): void {
  const threadId = threadOf(payload);
  if (!threadId || id === lastTap) return;
  lastTap = id;
  stopOpening();
  stopWaiting = whenThreadHost((host) => host.openThread(threadId));
}

export const stopOpening = () => stopWaiting();
