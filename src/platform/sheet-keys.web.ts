import type { keepKeysInSheet as phone } from './sheet-keys';

const STOPS = 'a[href], button, input, select, textarea, [tabindex]';

/** What the Tab key can reach in a part of the page, in its order. */
const stopsIn = (part: Element) =>
  [...part.querySelectorAll<HTMLElement>(STOPS)].filter(
    (stop) => stop.tabIndex >= 0 && !stop.matches(':disabled') && !stop.closest('[inert]') && stop.checkVisibility({ visibilityProperty: true }),
  );

/**
 * The router's sheets lead from their last stop to their first, which may lie on a page that another one covers: the
 * focus would then stay where it is for good.
 */
export const keepKeysInSheet = (() => {
  const onKeyDown = (event: KeyboardEvent) => {
    const focused = document.activeElement;
    const sheet = event.key === 'Tab' && focused?.closest('[data-vaul-drawer]');
    if (!sheet) return;
    const stops = stopsIn(sheet);
    const [end, start] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]];
    if (focused !== end) return;
    event.preventDefault();
    event.stopPropagation();
    start?.focus();
  };
  // Before the sheet itself hears of the key.
  window.addEventListener('keydown', onKeyDown, true);
}) satisfies typeof phone;
