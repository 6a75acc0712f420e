import type { MouseEvent } from 'react';

import type { MenuRequest } from './menu-request';

export const menuRequest = ((open) => {
  const onContextMenu = (event: MouseEvent) => {
    // A long touch asks as well, but has been answered already.
    if (event.defaultPrevented) return;
    event.preventDefault();
    open();
  };
  return { onContextMenu } as object;
}) satisfies MenuRequest;
