import { isolated } from './isolated';

/** Phones take a while to make a formatter, which must not hold up the start of the app. */
function lazyFormat(options: Intl.DateTimeFormatOptions) {
  let formatter: Intl.DateTimeFormat | undefined;
  let offsetThen: number | undefined;
  return (moment: number): string => {
    // A formatter stays in the time zone it was made in. The person may have travelled since.
    const offset = new Date().getTimezoneOffset();
    if (!formatter || offset !== offsetThen) formatter = new Intl.DateTimeFormat(undefined, options);
    offsetThen = offset;
    return isolated(formatter.format(moment));
  };
}

/** The time of day. */
export const timeOf = lazyFormat({ hour: 'numeric', minute: '2-digit' });

const dateOf = lazyFormat({ day: 'numeric', month: 'numeric', year: 'numeric' });

/** The beginning of the day so many days after that of a moment, by the calendar: with a clock change, a day has 23 or 25 hours. */
export function startOfDay(moment: number, daysLater = 0): number {
  const at = new Date(moment);
  return new Date(at.getFullYear(), at.getMonth(), at.getDate() + daysLater).getTime();
}

export const nextMidnight = (today: number): number => startOfDay(today, 1);

/** When something was last touched: the time of today, "Yesterday", or the date. */
export function formatThreadDate(moment: number, today: number): string {
  const day = startOfDay(moment);
  if (day >= today) return timeOf(moment);
  return day >= startOfDay(today - 1) ? 'Yesterday' : dateOf(moment);
}
