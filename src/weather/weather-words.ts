/** The nearest whole number, halves upward. Never shown as a negative zero. */
export const whole = (value: number) => Math.round(value) || 0;

export const formatDegrees = (value: number) => `${whole(value)}°`;

/** The hour of a local time such as "2026-06-21T13:00", as "1 PM". */
export function formatHour(time: string): string {
  const digits = time.slice(11, 13);
  if (!/^\d\d$/.test(digits)) return '';
  const hour = Number(digits);
  return `${hour % 12 || 12} ${hour < 12 ? 'AM' : 'PM'}`;
}

const WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'] as const;

let nameDay: ((day: Date) => string) | undefined;

function makeNameDay(): (day: Date) => string {
  try {
    const { format } = new Intl.DateTimeFormat(undefined, { weekday: 'short', timeZone: 'UTC' });
    return format;
  } catch {
    return (day) => WEEKDAYS[day.getUTCDay()] ?? '';
  }
}

/** The weekday of a date such as "2026-06-21", in the phone's language. */
export function formatWeekday(date: string): string {
  const [year, month, day] = date.split('-').map(Number);
  if (!year || !month || !day) return '';
  nameDay ??= makeNameDay();
  return nameDay(new Date(Date.UTC(year, month - 1, day)));
}

/** The end of a spoken line. */
export const chanceWords = (chance = 0) => (chance > 0 ? `, ${chance}% chance of rain or snow` : '');

/** By the number that weather services give the conditions. */
const CONDITIONS: ReadonlyMap<number, string> = new Map([
  [0, 'Clear sky'],
  [1, 'Mainly clear'],
  [2, 'Partly cloudy'],
  [3, 'Overcast'],
  [45, 'Fog'],
  [48, 'Fog'],
  [51, 'Drizzle'],
  [53, 'Drizzle'],
  [55, 'Drizzle'],
  [56, 'Freezing drizzle'],
  [57, 'Freezing drizzle'],
  [61, 'Light rain'],
  [63, 'Rain'],
  [65, 'Heavy rain'],
  [66, 'Freezing rain'],
  [67, 'Freezing rain'],
  [71, 'Light snow'],
  [73, 'Snow'],
  [75, 'Heavy snow'],
  [77, 'Snow grains'],
  [80, 'Rain showers'],
  [81, 'Rain showers'],
  [82, 'Heavy showers'],
  [85, 'Snow showers'],
  [86, 'Snow showers'],
  [95, 'Thunderstorm'],
  [96, 'Thunderstorm with hail'],
  [99, 'Thunderstorm with hail'],
]);

export const conditionLabel = (code: number) => CONDITIONS.get(code) ?? 'Unknown conditions';
