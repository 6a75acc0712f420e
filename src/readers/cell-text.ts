import { LIMITS } from '@/foundation/file-kinds/limits';

export const clipCell = (text: string | undefined): string =>
  text && text.length > LIMITS.cellText ? `${text.slice(0, LIMITS.cellText)}…` : (text ?? '');

/** Without the traces of how computers keep fractions: 0.1 + 0.2 is 0.3. */
export const tidyNumber = (value: number): string => String(Number(value.toPrecision(15)));

export const twoDigits = (value: number) => String(value).padStart(2, '0');

/** A moment in milliseconds since 1970, in universal time. */
export function formatMoment(moment: number, withDate: boolean, withTime: boolean): string {
  const at = new Date(moment);
  if (Number.isNaN(at.getTime())) return '';
  const date = [String(at.getUTCFullYear()).padStart(4, '0'), twoDigits(at.getUTCMonth() + 1), twoDigits(at.getUTCDate())];
  const time = [at.getUTCHours(), at.getUTCMinutes(), ...(at.getUTCSeconds() ? [at.getUTCSeconds()] : [])].map(twoDigits);
  const words = [...(withDate ? [date.join('-')] : []), ...(withTime || !withDate ? [time.join(':')] : [])];
  return words.join(' ');
}
