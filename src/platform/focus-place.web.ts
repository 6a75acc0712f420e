import type * as phone from './focus-place';
import { cameByKeys, hasLostFocus } from './modal-dialog';

/** The page below can be reached again only a moment after the sheet has left it. */
const REACHABLE_MS = 100;

let noted: Element | null = null;

/** Where the keys were on the screens that others now cover. */
const places = new Map<string, Element>();

export const noteFocusPlace = (() => {
  noted = cameByKeys() ? document.activeElement : null;
}) satisfies typeof phone.noteFocusPlace;

export const keepFocusPlace = ((screen) => {
  if (noted) places.set(screen, noted);
  noted = null;
}) satisfies typeof phone.keepFocusPlace;

export const returnToFocusPlace = ((screen) => {
  const last = places.get(screen);
  places.delete(screen);
  if (!(last instanceof HTMLElement)) return;
  setTimeout(() => {
    if (hasLostFocus()) last.focus({ preventScroll: true });
  }, REACHABLE_MS);
}) satisfies typeof phone.returnToFocusPlace;
