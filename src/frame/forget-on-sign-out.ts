import { useAuth } from '@clerk/expo';
import { useEffect, useLayoutEffect } from 'react';

// What lies on the phone must be known here even when nothing has asked for it since the start.
import '@/foundation/kept-files';
import '@/foundation/look/account-look';
import { dataOwner, forgetUser, noteDataOwner } from '@/foundation/forget-user';
import { reloadScript } from '@/platform/reload';
import { followPageReturns } from '@/platform/small-differences';

/** Who was here last in this run of the app. Another tab of a browser may have forgotten them on the device before. */
let last: string | null = null;

/**
 * Forgets the last person's data when they sign out or another takes their place, also when that happened while the app
 * was closed.
 */
export function useForgetOnSignOut() {
  const { isLoaded, userId } = useAuth();
  // Before the effects of the next person's screens, which already keep what is theirs.
  useLayoutEffect(() => {
    if (!isLoaded) return;
    const owner = dataOwner();
    const isAnother = (id: string | null) => id !== null && id !== userId;
    // What lies on the device is the next person's by then, and stays.
    if (userId && owner === userId && isAnother(last)) void reloadScript();
    else if (isAnother(owner) || isAnother(last)) forgetUser();
    last = userId ?? null;
    if (userId) noteDataOwner(userId);
  }, [isLoaded, userId]);

  // A page that the browser has kept still shows the words of who was signed in when it was left.
  useEffect(() => {
    if (!isLoaded) return;
    return followPageReturns(() => {
      if (dataOwner() !== (userId ?? null)) void reloadScript();
    });
  }, [isLoaded, userId]);
}
