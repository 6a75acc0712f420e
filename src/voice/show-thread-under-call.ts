import { whenThreadHost } from '@/app-state/thread-host';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { threadOnScreen } from '@/push/watch-thread';

let stopWaiting = () => {};

/**
 * To be called as a call begins. Gives what opens its thread behind it, unless the person has gone on to something else
 * by then: a call may take long to connect, and can be made small meanwhile.
 */
export function notePlaceOfCall(): (threadId: string) => void {
  stopWaiting();
  let isStillThere = () => true;
  stopWaiting = whenThreadHost((host) => (isStillThere = host.notePlace()));
  return (threadId) => {
    if (threadOnScreen() === threadId) return;
    stopWaiting();
    stopWaiting = whenThreadHost((host) => {
      if (isStillThere()) host.openThread(threadId);
    });
  };
}

forgetOnSignOut('thread of a voice call', () => stopWaiting());
