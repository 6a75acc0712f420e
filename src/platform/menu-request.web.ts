import type { MouseEvent } from 'react';

import type { MenuRequest } from './menu-request';

/** After a finger is lifted its click comes at once, if it comes. */
const CLICK_WAIT_MS = 100;

/** A menu also opens in the browser's own ways: with a right click, and with the keyboard's menu key. */
export const menuRequest = ((open) => {
  const asks = {
    onLongPress() {
      ignoreRelease();
      open();
    },
    onContextMenu(event: MouseEvent) {
      // A long touch asks as well, but has been answered already.
      if (event.defaultPrevented) return;
      event.preventDefault();
      open();
    },
  };
  return asks;
}) satisfies MenuRequest;

/** The finger that opened a menu is still down. Its release would click on what has come to lie under it. */
function ignoreRelease() {
  const ignore = (event: Event) => event.stopPropagation();
  const stop = () => removeEventListener('click', ignore, true);
  addEventListener('click', ignore, true);
  for (const end of ['pointerup', 'pointercancel']) {
    addEventListener(end, () => setTimeout(stop, CLICK_WAIT_MS), { capture: true, once: true });
  }
}
