import { getCalendars, getLocales } from 'expo-localization';

/** Where the phone is and how it speaks, as set at this moment. */
export const deviceLocale = () => ({
  /** Such as "Europe/Berlin". */
  timeZone: getCalendars()[0].timeZone || undefined,
  /** Such as "de-AT". */
  locale: getLocales()[0].languageTag || undefined,
});
