import type { KeyboardEvent, MouseEvent } from 'react';

import type { MenuRequest } from './menu-request';
import { lastPress } from './page/last-input';
import { ignoreRelease } from './taps.web';

/** In points: a finger that has gone further has pulled something. */
const SLOP = 10;

/** When the press began that has last gone elsewhere. */
let pulledAt = NaN;
const followPress = ({ type, clientX, clientY }: PointerEvent) => {
  const { x, y, at } = lastPress;
  if (type === 'pointercancel' || Math.hypot(clientX - x, clientY - y) > SLOP) pulledAt = at;
};
for (const type of ['pointermove', 'pointercancel'] as const) {
  addEventListener(type, followPress, { capture: true, passive: true });
}

interface Waiting {
  scheduling?: { isInputPending: (options: { includeContinuous: boolean }) => boolean };
}
const hasMoreToHear = () => (navigator as Waiting).scheduling?.isInputPending({ includeContinuous: true }) ?? false;

/** A busy page hears too late that a finger pulls the drawer or scrolls: its menu would open over that. */
function unlessPulled(open: () => void): void {
  const answer = () => void (pulledAt === lastPress.at || open());
  if (hasMoreToHear()) requestAnimationFrame(answer);
  else answer();
}

/** A menu also opens in the browser's own ways: with a right click, and with the keyboard's menu key. */
export const menuRequest = ((open) => {
  const asks = {
    onLongPress() {
      unlessPulled(() => {
        // The finger is still down, and would click on what has come to lie under it.
        ignoreRelease();
        open();
      });
    },
    onContextMenu(event: MouseEvent) {
      // A long touch asks as well, but has been answered already.
      // The right button of the mouse asks for what can be done with selected words.
      if (event.defaultPrevented || lastPress.isOnWords) return;
      event.preventDefault();
      open();
    },
  };
  return asks;
}) satisfies MenuRequest;

/** Not every keyboard has a menu key. */
export const onlyMenu = ((open) => {
  const asks = {
    ...menuRequest(open),
    role: 'group',
    onKeyDownCapture(event: KeyboardEvent) {
      if (event.target !== event.currentTarget || event.repeat || !['Enter', ' '].includes(event.key)) return;
      event.preventDefault();
      open();
    },
  } as const;
  return asks;
}) satisfies MenuRequest;
