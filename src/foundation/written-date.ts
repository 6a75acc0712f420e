import { isolated } from './isolated';

/** A date or a time of day in the person's own language, to stand among words of the app's. */
export const writtenDate = (time: number | Date, options: Intl.DateTimeFormatOptions): string =>
  isolated(new Intl.DateTimeFormat(undefined, options).format(time));
