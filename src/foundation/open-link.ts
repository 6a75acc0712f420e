import { links } from '@/platform/links';

import { tellFailure } from './tell-failure';

/** Links come from replies and pages: only these kinds may leave the app. */
const OPENABLE = /^(https?|mailto|tel|sms):/i;

/** The address that a link leads to, if it may leave the app. */
export function openableAddress(url: string): string | undefined {
  const address = url.trim();
  return OPENABLE.test(address) ? address : undefined;
}

export function openLink(url: string): void {
  const address = openableAddress(url);
  if (!address) return;
  links
    .open(address)
    .catch(() => tellFailure("Couldn't open the link", 'No app on this device can open it.'));
}
