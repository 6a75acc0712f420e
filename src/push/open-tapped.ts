import { threadHost } from '@/app-state/thread-host';
import type { Tap } from '@/platform/notifications';

import { threadOf } from './notification';

/** How often, and how long after the tap, the home screen is looked for. */
const RETRY_MS = 200;
const GIVE_UP_MS = 8000;

/** The kit tells of the tap that started the app more than once. */
let lastTap: string | null = null;
let retry: ReturnType<typeof setTimeout> | undefined;

/** Opens the thread of a tapped notification, as soon as the home screen stands. */
export function openTapped({ id, payload }: Tap): void {
  const threadId = threadOf(payload);
  if (!threadId || id === lastTap) return;
  lastTap = id;
  stopOpening();
  const tappedAt = Date.now();

  const open = () => {
    const host = threadHost();
    if (host) host.openThread(threadId);
    else if (Date.now() - tappedAt < GIVE_UP_MS) retry = setTimeout(open, RETRY_MS);
  };
  open();
}

export const stopOpening = () => clearTimeout(retry);
