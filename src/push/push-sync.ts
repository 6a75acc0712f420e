/*
 * Ties notifications to the app's life without drawing anything. One effect decides what is
 * presented, one registers the device's token while somebody is signed in, and one passes taps to
 * `openTapped`. Where `notifications()` gives no kit, all three do nothing.
 */
import { useConvex, useConvexAuth } from 'convex/react';
import { useEffect } from 'react';

import { useStore } from '@/foundation/store';
import { appState } from '@/platform/app-state';
import { notifications, type Payload } from '@/platform/notifications';

import { threadOf } from './notification';
import { openTapped, stopOpening } from './open-tapped';
import { pushUsersLeft, registerPushToken } from './push-token';
import { threadOnScreen } from './watch-thread';

/** Has notifications come to this phone, shows them and opens what they are about, while somebody is signed in. */
export function PushSync() {
  const client = useConvex();
  const { isAuthenticated } = useConvexAuth();
  // Not used in the effect's body; as a dependency it makes the token register again when it
  // changes.
  const usersLeft = useStore(pushUsersLeft);

  useEffect(() => notifications()?.setPresentation((payload) => !isOnScreen(payload)), []);

  useEffect(() => {
    const kit = notifications();
    if (!isAuthenticated || !kit) return;
    void registerPushToken(client);
    return kit.onDeviceToken((token) => void registerPushToken(client, token));
  }, [client, isAuthenticated, usersLeft]);

  useEffect(() => {
    const kit = notifications();
    if (!kit) return;
    // The same tap may also reach the listener; `openTapped` ignores an id it has just handled.
    const launchTap = kit.launchTap();
    if (launchTap) openTapped(launchTap);
    const stopListening = kit.onTap(openTapped);
    return () => {
      // Listening ends first, so no new tap can start waiting after `stopOpening`.
      stopListening();
      stopOpening();
    };
  }, []);

  return null;
}

/**
 * True only with the app active and that very thread showing. Payloads without a thread, such as
 * those of kind `code`, are therefore presented.
 */
function isOnScreen(payload: Payload): boolean {
  const threadId = threadOf(payload);
  return threadId !== null && appState.get() === 'active' && threadId === threadOnScreen();
}
