import type { network as phone } from './network';

/** A browser knows at once when it has no network, while an open socket may look whole for a minute. */
export const network = {
  isGone: () => !navigator.onLine,
  follow(changed) {
    window.addEventListener('online', changed);
    window.addEventListener('offline', changed);
    return () => {
      window.removeEventListener('online', changed);
      window.removeEventListener('offline', changed);
    };
  },
} satisfies typeof phone;
