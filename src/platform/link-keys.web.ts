import type { KeyboardEvent } from 'react';

import type { linkKeys as phone } from './link-keys';

/** A text can have the focus as a link, but the Enter key only opens links that are written as such. */
export const linkKeys = ((open) => {
  const keys = {
    onKeyDown(event: KeyboardEvent) {
      if (event.key === 'Enter' && !event.repeat) open();
    },
  };
  return keys as object;
}) satisfies typeof phone;
