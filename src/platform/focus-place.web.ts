import type * as phone from './focus-place';
import { focusedNow, giveFocusBack } from './page/give-focus-back';

let stopGiving = () => {};

let noted: HTMLElement | null = null;

/** Where the keys were on the screens that others now cover. */
const places = new Map<string, WeakRef<HTMLElement>>();

export const noteFocusPlace = (() => {
  noted = focusedNow();
}) satisfies typeof phone.noteFocusPlace;

export const keepFocusPlace = ((screen) => {
  if (noted) places.set(screen, new WeakRef(noted));
  noted = null;
}) satisfies typeof phone.keepFocusPlace;

export const returnToFocusPlace = ((screen) => {
  const last = places.get(screen)?.deref();
  places.delete(screen);
  stopGiving();
  if (last) stopGiving = giveFocusBack(last);
}) satisfies typeof phone.returnToFocusPlace;
