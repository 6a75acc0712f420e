// Phones take a while to make them, which must not hold up the start of the app.
let times: Intl.DateTimeFormat | undefined;
let dates: Intl.DateTimeFormat | undefined;

/** The time of day. */
export function timeOf(moment: number): string {
  times ??= new Intl.DateTimeFormat(undefined, { hour: 'numeric', minute: '2-digit' });
  return times.format(moment);
}

function dateOf(moment: number): string {
  dates ??= new Intl.DateTimeFormat(undefined, { day: 'numeric', month: 'numeric', year: 'numeric' });
  return dates.format(moment);
}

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
