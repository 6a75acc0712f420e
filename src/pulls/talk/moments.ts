import { startOfDay } from '@/foundation/thread-dates';
import { formatDay } from '@/foundation/time-words';

// Phones take a while to make one.
let times: Intl.DateTimeFormat | undefined;

export function clockTime(moment: number): string {
  times ??= new Intl.DateTimeFormat(undefined, { hour: 'numeric', minute: '2-digit' });
  return times.format(moment);
}

/** What stands above the first message of a day. */
export const dayWords = (moment: number, today: number) => (startOfDay(moment) === today ? 'Today' : formatDay(moment));
