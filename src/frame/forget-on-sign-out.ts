import { useAuth } from '@clerk/expo';
import { useEffect, useRef } from 'react';

import { forgetKeptTranscripts } from '@/chat/kept-transcripts';
import { forgetSavedCache } from '@/chat/saved-blocks/kept-cache';
import { deleteEveryKeptFile } from '@/foundation/kept-files';
import { forgetKeptValues } from '@/foundation/kept-values';
import { forgetAccountLook } from '@/foundation/look/account-look';
import { forgetPushUser } from '@/push/push-token';

/** What the phone holds of the person who was signed in, in the order in which it is forgotten. */
const FORGET_STEPS = [
  forgetKeptValues,
  forgetKeptTranscripts,
  deleteEveryKeptFile,
  forgetAccountLook,
  forgetSavedCache,
  forgetPushUser,
];

function forgetUser() {
  for (const forget of FORGET_STEPS) {
    try {
      forget();
    } catch (error) {
      // One part that cannot be forgotten must not keep the rest.
      console.warn("Couldn't forget everything of the last account.", error);
    }
  }
}

/** Forgets the last person's data when they sign out or another takes their place; never at the app's start. */
export function useForgetOnSignOut() {
  const { isLoaded, userId } = useAuth();
  const lastUser = useRef<string | null | undefined>(undefined);
  useEffect(() => {
    if (!isLoaded) return;
    const before = lastUser.current;
    lastUser.current = userId ?? null;
    if (before && before !== userId) forgetUser();
  }, [isLoaded, userId]);
}
