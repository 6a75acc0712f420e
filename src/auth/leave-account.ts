import type { LoadedClerk } from '@clerk/expo/types';

import { tellOtherTabsOfSignOut } from '@/platform/other-tabs';

import { answerInTime } from './answer-in-time';

let isLeaving = false;

/** Whether the person signs out themselves. A session that ends by itself may find them in the midst of something. */
export const leavesByChoice = () => isLeaving;

/**
 * Signs out, and fails unless the service has confirmed it. The kit's own sign-out takes a lost connection for a
 * success: the session would live on, and the next person would end up in it.
 */
export async function leaveAccount(kit: Pick<LoadedClerk, 'client' | 'signOut'>): Promise<void> {
  isLeaving = true;
  try {
    await answerInTime(Promise.resolve(kit.client?.removeSessions()));
    // It still tidies up what it holds of the session. There is nothing left to ask the service.
    await kit.signOut();
  } finally {
    isLeaving = false;
  }
  tellOtherTabsOfSignOut();
}
