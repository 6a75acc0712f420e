import type { LoadedClerk } from '@clerk/expo/types';

import { dropWords } from '@/app-state/begun-words';
import { dataOwner } from '@/foundation/forget-user';
import { tellOtherTabsOfSignOut } from '@/platform/small-differences';

import { answerInTime } from './answer-in-time';

/**
 * Signs out, and fails unless the service has confirmed it. The kit's own sign-out takes a lost connection for a
 * success: the session would live on, and the next person would end up in it.
 */
export async function leaveAccount(kit: Pick<LoadedClerk, 'client' | 'signOut'>): Promise<void> {
  // Nobody knows any more once the service has answered.
  const owner = dataOwner();
  await answerInTime(Promise.resolve(kit.client?.removeSessions()));
  // A session that ends by itself may find them in the midst of something. Who signs out has done with it.
  if (owner) dropWords(owner);
  // It still tidies up what it holds of the session. There is nothing left to ask the service.
  await kit.signOut();
  tellOtherTabsOfSignOut();
}
