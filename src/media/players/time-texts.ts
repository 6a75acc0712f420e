const MINUS = '\u2212';

/** Seconds as on a clock, such as 3:05 or 1:00:00. */
export function clock(seconds: number): string {
  const whole = Number.isFinite(seconds) ? Math.max(0, Math.floor(seconds)) : 0;
  const two = (value: number) => String(value).padStart(2, '0');
  const hours = Math.floor(whole / 3600);
  const minutes = Math.floor(whole / 60) % 60;
  return `${hours > 0 ? `${hours}:${two(minutes)}` : minutes}:${two(whole % 60)}`;
}

/** How much is left to play. */
export const remaining = (at: number, duration: number) =>
  duration > 0 ? `${MINUS}${clock(duration - at)}` : `${MINUS}-:--`;
