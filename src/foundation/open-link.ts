import { showAlert } from '@/platform/alert';
import { links } from '@/platform/links';

/** Links come from replies and pages: only these kinds may leave the app. */
const OPENABLE = /^(https?|mailto|tel|sms):/i;

export function openLink(url: string): void {
  const address = url.trim();
  if (!OPENABLE.test(address)) return;
  links
    .open(address)
    .catch(() => showAlert("Couldn't open the link", 'No app on this device can open it.'));
}
