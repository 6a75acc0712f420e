import type { MouseEvent } from 'react';

import { ignoreRelease } from './ignore-release.web';
import type { MenuRequest } from './menu-request';

/** A menu also opens in the browser's own ways: with a right click, and with the keyboard's menu key. */
export const menuRequest = ((open) => {
  const asks = {
    onLongPress() {
      // The finger is still down, and would click on what has come to lie under it.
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
