/** The words in which the app tells people where they stand with their limits. Times are in milliseconds. */

import { counted } from '@/foundation/counted';
import { writtenDate } from '@/foundation/written-date';

/**
 * The limits below compare waits in milliseconds, and a day here is a plain 24 hours, not a
 * calendar day.
 */
const MINUTE_MS = 60_000;
const DAY_MS = 24 * 60 * MINUTE_MS;
const WEEK_MS = 7 * DAY_MS;

const FREE_UPLOADS = 5;
const FREE_PICTURES = 1;

type Time = number | null | undefined;

/**
 * Cuts down before it stops at zero: 1.9 gives 1, and both 0.5 and -2 give 0, so a part of a
 * message isn't counted as one.
 */
const left = (count: number) => Math.max(0, Math.floor(count));

/** What has been used up; nothing for a reason that this app doesn't know. */
export function limitTitle(
  reason: string,
  { uploads, images = FREE_PICTURES }: { uploads?: number; images?: number } = {},
): string | undefined {
  // There is no default case, so an unknown reason falls through to undefined and the caller has
  // to bring its own words.
  switch (reason) {
    case 'session_exhausted':
      return 'You’ve used this session’s limit';
    case 'weekly_exhausted':
      return 'You’ve used this week’s limit';
    case 'tolvi_exhausted':
      return 'You’ve used this week’s free usage';
    case 'uploads_exhausted':
      return uploadsUsedTitle(uploads);
    case 'images_exhausted':
      return dayUsedTitle(images, 'picture');
  }
}

/**
 * The default also steps in when limitTitle passes on an undefined count.
 */
export const uploadsUsedTitle = (uploads = FREE_UPLOADS) => dayUsedTitle(uploads, 'upload');

/**
 * A count of 1 drops the number, as in "today’s free upload"; others keep it and take the plural,
 * as in "today’s 3 free pictures".
 */
const dayUsedTitle = (count: number, thing: string) =>
  `You’ve used today’s ${count === 1 ? `free ${thing}` : `${count} free ${thing}s`}`;

/** How loudly a plan with more is offered: a session's limit is soon over. */
export const upgradeEmphasis = (reason: string) => (reason === 'session_exhausted' ? 'secondary' : 'primary');

export const freeWeekLine = (usedPct: number) => `You’re on Tolvi · ${Math.round(usedPct)}% of this week used`;

interface FreeMessages {
  remaining: number;
  included: number;
  interval: string;
}

/**
 * Each value brings its own leading space, so an interval that isn't listed adds nothing, not even
 * a gap at the end.
 */
const SPANS = new Map([
  ['day', ' today'],
  ['week', ' this week'],
]);

export const freeMessagesLine = ({ remaining, included, interval }: FreeMessages) =>
  `You’re on Tolvi · ${left(remaining)} of ${counted(included, 'message')} left${SPANS.get(interval) ?? ''}`;

interface Warning {
  pot: string;
  threshold: number;
  resetsAt?: Time;
}

/**
 * A pot other than "session" is worded as the week.
 */
export const warningLine = ({ pot, threshold, resetsAt }: Warning, now: number) =>
  withReset(`You’ve used ${threshold}% of ${pot === 'session' ? 'this session' : 'this week'}`, resetsAt, now);

/**
 * Without a usable reset time the text comes back as it was, with no dangling separator.
 */
export function withReset(text: string, resetsAt: Time, now: number): string {
  const label = resetLabel(resetsAt, now);
  return label ? `${text} · ${label}` : text;
}

export const resetLabel = (resetsAt: Time, now: number) =>
  isTime(resetsAt) ? `Resets ${resetWhen(resetsAt, now)}` : null;

/**
 * Number.isFinite doesn't convert its argument, so null, undefined and NaN all fail, while 0
 * counts as a time.
 */
const isTime = (time: Time): time is number => Number.isFinite(time);

/** A countdown on the last day, then the weekday, and the date once a weekday could be mistaken. */
export function resetWhen(resetsAt: number, now: number): string {
  const wait = resetsAt - now;
  // A time already past has a negative wait, so it takes this branch too and reads "soon".
  if (wait < DAY_MS) {
    const time = formatResetsIn(resetsAt, now);
    return time === 'soon' ? time : `in ${time}`;
  }
  const day = new Date(resetsAt);
  // On a Wednesday at noon, a reset next Wednesday at 11:00 is less than a week off, yet "Wed"
  // would sound like today. The same weekday therefore gets the date as well.
  const isAmbiguous = wait >= WEEK_MS || day.getDay() === new Date(now).getDay();
  return writtenDate(day, isAmbiguous ? { month: 'short', day: 'numeric' } : { weekday: 'short' });
}

export function formatResetsIn(resetsAt: number, now = Date.now()): string {
  const wait = resetsAt - now;
  // Covers exactly one minute and times gone by, so what follows has at least one whole minute to
  // show.
  if (wait <= MINUTE_MS) return 'soon';
  // Whole minutes are split by the 1440 in a day: 26 hours are 1560 minutes, which gives "1d 2h".
  // resetWhen asks only below a day, so the days show for direct callers.
  const inMinutes = Math.floor(wait / MINUTE_MS);
  const days = Math.floor(inMinutes / 1440);
  const hours = Math.floor((inMinutes % 1440) / 60);
  const minutes = inMinutes % 60;
  if (days > 0) return `${days}d ${hours}h`;
  if (hours > 0) return minutes > 0 ? `${hours}h ${minutes}m` : `${hours}h`;
  return `${minutes}m`;
}

/** How long the words about a reset stay true; nothing when they don't change any more. */
export function resetTickMs(resetsAt: Time, now: number): number | null {
  if (!isTime(resetsAt) || resetsAt <= now) return null;
  const wait = resetsAt - now;
  // Beyond a day, the wait runs until one day is left: 26 hours give 2 hours. Within the day it
  // runs to the next whole minute, so 90 seconds give 30. On an exact minute the remainder is 0,
  // and a full minute replaces it so that a timer doesn't fire at once.
  return wait > DAY_MS ? wait - DAY_MS : wait % MINUTE_MS || MINUTE_MS;
}

interface Wording {
  compact?: boolean;
}

export function formatFreeMessagesLeft(
  { remaining }: Pick<FreeMessages, 'remaining'>,
  { compact = false }: Wording = {},
) {
  // The count is whole from here on, so a remainder of 0.5 already gets the sentence for none.
  const count = left(remaining);
  if (count === 0) return compact ? 'No messages left' : 'No free messages left';
  return `${counted(count, compact ? 'message' : 'free message')} left`;
}

type Allowance =
  { kind: 'messages'; remaining: number } | { kind: 'usage'; unlimited: boolean; remainingPct: number };

export function formatAllowanceLeft(allowance: Allowance, wording?: Wording): string {
  // Only messages have a compact wording; for usage the option changes nothing.
  if (allowance.kind === 'messages') return formatFreeMessagesLeft(allowance, wording);
  return allowance.unlimited ? 'Unlimited' : `${Math.round(allowance.remainingPct)}% left`;
}
