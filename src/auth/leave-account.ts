import type { LoadedClerk } from '@clerk/expo/types';

import { tellOtherTabsOfSignOut } from '@/platform/other-tabs';

/**
 * Signs out, and fails unless the service has confirmed it. The kit's own sign-out takes a lost connection for a
 * success: the session would live on, and the next person would end up in it.
 */
export async function leaveAccount(kit: Pick<LoadedClerk, 'client' | 'signOut'>): Promise<void> {
  await kit.client?.removeSessions();
  // It still tidies up what it holds of the session. There is nothing left to ask the service.
  await kit.signOut();
  tellOtherTabsOfSignOut();
}
