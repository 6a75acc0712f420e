import type { KeyboardEvent } from 'react';

import type { choiceKeys as phone } from './choice-keys';

/** The space bar presses plain buttons by itself, but no other role. */
export const choiceKeys = ((press) => {
  const keys = {
    onKeyDownCapture(event: KeyboardEvent) {
      if (event.key !== ' ') return;
      event.preventDefault();
      if (!event.repeat) press();
    },
  };
  return keys as object;
}) satisfies typeof phone;
