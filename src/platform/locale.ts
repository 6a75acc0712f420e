import { getCalendars, getLocales } from 'expo-localization';

/** The phone's time zone and language, as set at this moment. */
export const deviceLocale = () => ({
  /** Such as "Europe/Berlin". */
  timeZone: getCalendars()[0].timeZone || undefined,
  /** Such as "de-AT". */
  locale: getLocales()[0].languageTag || undefined,
});
