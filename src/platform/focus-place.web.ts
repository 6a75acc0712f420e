import type * as phone from './focus-place';
import { giveFocusBack } from './give-focus-back';
import { cameByKeys } from './modal-dialog';

let stopGiving = () => {};

let noted: Element | null = null;

/** Where the keys were on the screens that others now cover. */
const places = new Map<string, WeakRef<Element>>();

export const noteFocusPlace = (() => {
  noted = cameByKeys() ? document.activeElement : null;
}) satisfies typeof phone.noteFocusPlace;

export const keepFocusPlace = ((screen) => {
  if (noted) places.set(screen, new WeakRef(noted));
  noted = null;
}) satisfies typeof phone.keepFocusPlace;

export const returnToFocusPlace = ((screen) => {
  const last = places.get(screen)?.deref();
  places.delete(screen);
  stopGiving();
  if (last instanceof HTMLElement) stopGiving = giveFocusBack(last);
}) satisfies typeof phone.returnToFocusPlace;
