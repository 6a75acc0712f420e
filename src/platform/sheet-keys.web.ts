import type { keepKeysInSheet as phone } from './sheet-keys';

const STOPS = 'a[href], button, input, select, textarea, [tabindex]';

/** What the Tab key can reach in a part of the page, in its order. */
export const stopsIn = (part: Element) =>
  [...part.querySelectorAll<HTMLElement>(STOPS)].filter(
    (stop) => stop.tabIndex >= 0 && !stop.matches(':disabled') && !stop.closest('[inert]') && stop.checkVisibility({ visibilityProperty: true }),
  );

/** What lies over a sheet and can be used beside it. */
export const BESIDE_SHEETS = 'data-beside-sheets';

/**
 * The router's sheets lead from their last stop to their first, which may lie on a page that another one covers: the
 * focus would then stay where it is for good. On the way round lies also what is beside them.
 */
export const keepKeysInSheet = (() => {
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Tab') return;
    const focused = document.activeElement;
    const beside = document.querySelector(`[${BESIDE_SHEETS}]`);
    const sheet = focused?.closest('[data-vaul-drawer]') ?? (beside?.contains(focused) && topSheet());
    if (!sheet) return;
    const parts = [sheet, beside].map((part) => (part ? stopsIn(part) : [])).filter((stops) => stops.length > 0);
    const at = parts.findIndex((stops) => stops.some((stop) => stop === focused));
    const [end, step] = event.shiftKey ? [0, -1] : [-1, 1];
    if (at < 0 || focused !== parts[at]?.at(end)) return;
    event.preventDefault();
    event.stopPropagation();
    parts.at((at + step) % parts.length)?.at(event.shiftKey ? -1 : 0)?.focus();
  };
  const onFocusOut = (event: FocusEvent) => {
    if (event.relatedTarget instanceof Element && event.relatedTarget.closest(`[${BESIDE_SHEETS}]`)) event.stopImmediatePropagation();
  };
  // Before an open sheet hears of it, which would take the focus back.
  document.addEventListener('focusout', onFocusOut);
  // Before the sheet itself hears of the key.
  window.addEventListener('keydown', onKeyDown, true);
}) satisfies typeof phone;

const topSheet = () => [...document.querySelectorAll('[data-vaul-drawer][data-state=open]')].at(-1);
