import { threadHost } from '@/app-state/thread-host';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { threadOnScreen } from '@/push/watch-thread';

const TRY_EVERY_MS = 200;
const GIVE_UP_AFTER_MS = 8000;

let retry: ReturnType<typeof setTimeout> | undefined;

/** Opens the thread of a call behind it, as soon as there is a home screen. */
export function showThreadUnderCall(threadId: string): void {
  if (threadOnScreen() === threadId) return;
  clearTimeout(retry);
  const since = Date.now();
  const attempt = () => {
    const host = threadHost();
    if (host) host.openThread(threadId);
    else if (Date.now() - since <= GIVE_UP_AFTER_MS) retry = setTimeout(attempt, TRY_EVERY_MS);
  };
  attempt();
}

forgetOnSignOut('thread of a voice call', () => clearTimeout(retry));
