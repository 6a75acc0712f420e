const timeFormat = new Intl.DateTimeFormat(undefined, { hour: 'numeric', minute: '2-digit' });
const dateFormat = new Intl.DateTimeFormat(undefined, { day: 'numeric', month: 'numeric', year: 'numeric' });

export const startOfDay = (moment: number): number => new Date(moment).setHours(0, 0, 0, 0);

export function nextMidnight(today: number): number {
  const day = new Date(today);
  return new Date(day.getFullYear(), day.getMonth(), day.getDate() + 1).getTime();
}

/** When something was last touched: the time of today, "Yesterday", or the date. */
export function formatThreadDate(moment: number, today: number): string {
  const day = startOfDay(moment);
  if (day >= today) return timeFormat.format(moment);
  return day >= startOfDay(today - 1) ? 'Yesterday' : dateFormat.format(moment);
}
