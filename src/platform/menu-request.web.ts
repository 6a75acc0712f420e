import type { KeyboardEvent, MouseEvent } from 'react';

import { ignoreRelease } from './taps.web';
import type { MenuRequest } from './menu-request';

/** The mouse was pressed on selected words. Its right button asks for what can be done with these. */
let isOnWords = false;
const notePress = ({ target, pointerType }: PointerEvent) => {
  const selection = getSelection();
  const isSelected = !!selection && !selection.isCollapsed && selection.getRangeAt(0).intersectsNode(target as Node);
  isOnWords = pointerType === 'mouse' && isSelected;
};
addEventListener('pointerdown', notePress, true);

/** In points: a finger that has gone further has pulled something. */
const SLOP = 10;

/** Where the last press began, and whether it has gone elsewhere since. */
const press = { x: 0, y: 0, isPull: false };
const followPress = ({ type, clientX: x, clientY: y }: PointerEvent) => {
  if (type === 'pointerdown') Object.assign(press, { x, y, isPull: false });
  else press.isPull ||= type === 'pointercancel' || Math.hypot(x - press.x, y - press.y) > SLOP;
};
for (const type of ['pointerdown', 'pointermove', 'pointercancel'] as const) {
  addEventListener(type, followPress, { capture: true, passive: true });
}

interface Waiting {
  scheduling?: { isInputPending: (options: { includeContinuous: boolean }) => boolean };
}
const hasMoreToHear = () => (navigator as Waiting).scheduling?.isInputPending({ includeContinuous: true }) ?? false;

/** A busy page hears too late that a finger pulls the drawer or scrolls: its menu would open over that. */
function unlessPulled(open: () => void): void {
  const answer = () => void (press.isPull || open());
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
      if (event.defaultPrevented || isOnWords) return;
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
