import type { KeyboardEvent } from 'react';

import type { sliderKeys as phone } from './slider-keys';

export const sliderKeys = (({ first = 0, at, last, step }) => ({
  tabIndex: 0,
  'aria-valuemin': first,
  'aria-valuemax': last,
  'aria-valuenow': at,
  onKeyDown(event: KeyboardEvent) {
    const by = ({ ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 } as const)[event.key];
    if (!by) return;
    event.preventDefault();
    step(by);
  },
})) satisfies typeof phone;
