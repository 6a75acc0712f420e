import { giveFocusBack } from './give-focus-back';
import { cameByKeys } from './modal-dialog';
import type { coverSheets as phone } from './sheets-reachable';

/** They lie beside the app's screens in the page, so what covers those leaves them as they were. */
export const coverSheets = (() => {
  const sheets = [...document.querySelectorAll<HTMLElement>('[data-vaul-drawer]')];
  const place = cameByKeys() ? document.activeElement : null;
  const isWithin = sheets.some((sheet) => sheet.contains(place));
  for (const sheet of sheets) sheet.inert = true;
  return () => {
    for (const sheet of sheets) sheet.inert = false;
    if (isWithin && place instanceof HTMLElement) giveFocusBack(place);
  };
}) satisfies typeof phone;
