import { whileHere } from '@/foundation/forget-user';
import { alertAfterLayer } from '@/foundation/layer-alerts';
import { isPersonWriting } from '@/platform/person-busy';

const LOOKS_EVERY_MS = 500;

const pause = () => whileHere(new Promise((resolve) => setTimeout(resolve, LOOKS_EVERY_MS)));

/**
 * An alert would take the next words of whoever writes on, and a space of theirs would answer it unread. And who leaves the
 * text does so to press something, which comes first.
 */
export async function tellWhenFree(title: string, message: string): Promise<void> {
  for (let looks = 0; looks < 2; looks = isPersonWriting() ? 0 : looks + 1) await pause();
  alertAfterLayer(title, message);
}
