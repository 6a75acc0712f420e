import { describeConvexError } from '@/foundation/backend/errors';
import { fail } from '@/foundation/haptics';
import { showAlert } from '@/platform/alert';
import { leaveOldPage, startSignIn } from '@/store/browser-sign-in';

export const signInKey = (provider: string) => `subscription:${provider}`;

/** Opens the page on which a maker has the person sign in. Each try has a page of its own. */
export function openMakerSignIn(provider: string, url: string): void {
  const key = signInKey(provider);
  leaveOldPage(key, url);
  startSignIn(
    key,
    async () => url,
    (error) => {
      fail();
      showAlert("Couldn't open the sign-in page", describeConvexError(error));
    },
  );
}
