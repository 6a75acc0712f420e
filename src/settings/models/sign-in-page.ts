import { tellFailure } from '@/foundation/tell-failure';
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
      tellFailure("Couldn't open the sign-in page", error);
    },
  );
}
