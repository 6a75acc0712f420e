import { isolated } from './isolated';
import { writtenDate } from './written-date';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const WEEK = 7 * DAY;

let dates: Intl.DateTimeFormat | undefined;

/** How long ago something was, as briefly as can be: "now", "5m", "3h", "2d", "6w", or its date. */
export function formatAge(past: number, present = Date.now()): string {
  const age = present - past;
  if (age < MINUTE) return 'now';
  if (age < HOUR) return `${Math.floor(age / MINUTE)}m`;
  if (age < DAY) return `${Math.floor(age / HOUR)}h`;
  if (age < 14 * DAY) return `${Math.floor(age / DAY)}d`;
  if (age < 60 * DAY) return `${Math.floor(age / WEEK)}w`;
  // Making a formatter is slow, so there is one, and only once it is needed.
  dates ??= new Intl.DateTimeFormat(undefined, { month: 'short', day: 'numeric' });
  return isolated(dates.format(past));
}

/** Such as "Mar 5, 2025". */
export const formatDay = (time: number) =>
  writtenDate(time, { month: 'short', day: 'numeric', year: 'numeric' });

/** How long ago something was, in words: "just now", "5m ago", "3h ago", "29d ago", or its date. */
export function formatLongAge(past: number, present = Date.now()): string {
  const age = present - past;
  if (age < MINUTE) return 'just now';
  if (age < HOUR) return `${Math.floor(age / MINUTE)}m ago`;
  if (age < DAY) return `${Math.floor(age / HOUR)}h ago`;
  return age < 30 * DAY ? `${Math.floor(age / DAY)}d ago` : formatDay(past);
}

/** Minutes and seconds as a player shows them, such as "1:05". */
export const formatClock = (seconds: number) => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
