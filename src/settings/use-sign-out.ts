import { useClerk } from '@clerk/expo';
import { useConvex } from 'convex/react';

import { forgetActivity, resumeActivity } from '@/activities/live-activity';
import { describeClerkError } from '@/auth/error-words';
import { leaveAccount } from '@/auth/leave-account';
import { hasBegun } from '@/app-state/begun-words';
import { hurryValues } from '@/app-state/hurry-values';
import { agreesTo } from '@/controls/agrees-to';
import { TRY_AGAIN } from '@/foundation/backend/errors';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { countUploads } from '@/library/uploads';
import { forgetPushToken, registerPushToken } from '@/push/push-token';
import { outbox } from '@/thread-data/outbox';

/** The one way out of an account: `confirm` asks first, and `busy` is true while the phone leaves. */
export function useSignOut() {
  const client = useConvex();
  const kit = useClerk();
  const { busy, run } = useTask();

  const signOut = async () => {
    await Promise.all([forgetPushToken(client), forgetActivity(client)]);
    try {
      await leaveAccount(kit);
    } catch (error) {
      // Still signed in, so the phone goes on hearing of this account.
      void registerPushToken(client);
      resumeActivity();
      tellFailure("Couldn't sign out", describeClerkError(error, TRY_AGAIN));
    }
  };

  const confirm = async () => {
    // What was just set in a block is unsent, too, and is kept from here on.
    hurryValues();
    if (await agreesTo('Sign out', 'Sign out of Korvu?', wordsOfUnsent())) void run(signOut);
  };

  return { busy, confirm };
}

/** What leaving now would end, and what waits. */
function wordsOfUnsent(): string | undefined {
  const unsent = outbox.get().filter(({ takenBack }) => !takenBack);
  const isBegun = hasBegun();
  const fate = !isBegun && unsent.every(({ path }) => path !== null) ? 'waits here until you sign in again' : 'will be lost';
  const uploads = countUploads();
  const files = uploads === 1 ? 'A file is' : `${uploads} files are`;
  const said = [
    (unsent.length > 0 || isBegun) && `Something you wrote hasn't been sent yet, and ${fate}.`,
    uploads > 0 && `${files} still uploading to your library, and won't arrive.`,
  ];
  return said.filter(Boolean).join(' ') || undefined;
}
