import { describeConvexError } from '@/foundation/backend/errors';
import { fail } from '@/foundation/haptics';
import { showAlert } from '@/platform/alert';
import { startSignIn } from '@/store/browser-sign-in';

export const signInKey = (provider: string) => `subscription:${provider}`;

/** Opens the page on which a maker has the person sign in. */
export function openMakerSignIn(provider: string, url: string): void {
  startSignIn(
    signInKey(provider),
    async () => url,
    (error) => {
      fail();
      showAlert("Couldn't open the sign-in page", describeConvexError(error));
    },
  );
}
