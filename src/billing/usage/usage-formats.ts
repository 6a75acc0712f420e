import { counted } from '@/foundation/counted';
import { grouped } from '@/foundation/grouped';
import { writtenDate } from '@/foundation/written-date';

/** Such as "1,234,567". */
export const formatTokens = (count: number): string => grouped(String(Math.round(count)));

const UNITS = [
  [1_000_000_000, 'B'],
  [1_000_000, 'M'],
  [1000, 'K'],
] as const;

/** Such as "1.5K". */
export function formatTokensShort(count: number): string {
  const unit = UNITS.find(([size]) => count >= size);
  if (!unit) return String(Math.round(Math.max(0, count)));
  const [size, letter] = unit;
  return (count / size).toFixed(1).replace('.0', '') + letter;
}

/** A part of the plan, in percent. */
export function formatPlanPct(percent: number): string {
  if (!Number.isFinite(percent) || percent <= 0) return '0%';
  if (percent < 0.1) return '<0.1%';
  return `${percent < 10 ? percent.toFixed(1) : Math.round(percent)}%`;
}

export const formatMessageCount = (count: number): string => counted(Math.max(0, Math.floor(count)), 'message');

/** Such as "1 hr 30 min". */
export function formatRunTime(runTime: number): string {
  const seconds = Math.max(0, Math.round(runTime));
  if (seconds < 60) return `${seconds} sec`;
  const minutes = Math.round(seconds / 60);
  if (minutes < 60) return `${minutes} min`;
  const rest = minutes % 60;
  return `${Math.floor(minutes / 60)} hr${rest > 0 ? ` ${rest} min` : ''}`;
}

const DAY = { month: 'short', day: 'numeric' } as const;

/** Such as "Mar 4". */
export const formatShortDay = (time: number): string => writtenDate(time, DAY);

/** Such as "Mar 4, 3:07 PM", with the year when it isn't that of `now`. Nothing for an unknown time. */
export function formatRowDate(time: number | null, now: number): string {
  if (time === null) return '';
  const at = new Date(time);
  const year = at.getFullYear() === new Date(now).getFullYear() ? undefined : 'numeric';
  return writtenDate(at, { ...DAY, year, hour: 'numeric', minute: '2-digit' });
}
