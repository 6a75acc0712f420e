import type { KeyboardEvent } from 'react';

import type * as phone from './own-keys';

export const ownKeys = ((take) => ({
  tabIndex: 0,
  onKeyDown(event: KeyboardEvent) {
    const isPlain = !event.altKey && !event.ctrlKey && !event.metaKey && event.target === event.currentTarget;
    if (!isPlain || !take(event.key)) return;
    event.preventDefault();
    event.stopPropagation();
  },
})) satisfies typeof phone.ownKeys;
