import type * as phone from './focus-place';
import { cameByKeys, hasLostFocus } from './modal-dialog';

/** The page below can be reached again only a moment after the sheet has left it. */
const REACHABLE_MS = 100;

let place: Element | null = null;

export const noteFocusPlace = (() => {
  // A sheet over another one leaves with it.
  place ??= cameByKeys() ? document.activeElement : null;
}) satisfies typeof phone.noteFocusPlace;

export const returnToFocusPlace = (() => {
  const last = place;
  place = null;
  if (!(last instanceof HTMLElement)) return;
  setTimeout(() => {
    if (hasLostFocus()) last.focus({ preventScroll: true });
  }, REACHABLE_MS);
}) satisfies typeof phone.returnToFocusPlace;
