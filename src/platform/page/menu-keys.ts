import type { DialogKeys } from './modal-dialog';

const placesIn = (menu: HTMLElement) =>
  [...menu.querySelectorAll<HTMLElement>('[tabindex="0"]')].filter((place) => !place.closest('[inert]'));

/** Moves the focus through a menu as desktop menus do: with the arrow keys, Home and End. In a field they move the caret, and in a drawing what it shows. */
export const menuKeys: DialogKeys = (menu, key) => {
  if (document.activeElement?.matches('input, [role=img]')) return false;
  const places = placesIn(menu);
  const at = places.findIndex((place) => place === document.activeElement);
  const next = { ArrowDown: at + 1, ArrowUp: Math.max(at, 0) - 1, Home: 0, End: -1 }[key];
  if (next === undefined || places.length === 0) return false;
  places.at(next % places.length)?.focus();
  return true;
};
