// Phones take a while to make them, which must not hold up the start of the app.
let times: Intl.DateTimeFormat | undefined;
let dates: Intl.DateTimeFormat | undefined;

function timeOf(moment: number): string {
  times ??= new Intl.DateTimeFormat(undefined, { hour: 'numeric', minute: '2-digit' });
  return times.format(moment);
}

function dateOf(moment: number): string {
  dates ??= new Intl.DateTimeFormat(undefined, { day: 'numeric', month: 'numeric', year: 'numeric' });
  return dates.format(moment);
}

export const startOfDay = (moment: number): number => new Date(moment).setHours(0, 0, 0, 0);

export function nextMidnight(today: number): number {
  const day = new Date(today);
  return new Date(day.getFullYear(), day.getMonth(), day.getDate() + 1).getTime();
}

/** When something was last touched: the time of today, "Yesterday", or the date. */
export function formatThreadDate(moment: number, today: number): string {
  const day = startOfDay(moment);
  if (day >= today) return timeOf(moment);
  return day >= startOfDay(today - 1) ? 'Yesterday' : dateOf(moment);
}
