import { startOfDay } from '@/foundation/thread-dates';
import { formatDay } from '@/foundation/time-words';

/** What stands above the first message of a day. */
export const dayWords = (moment: number, today: number) => (startOfDay(moment) === today ? 'Today' : formatDay(moment));
