import type { KeyboardEvent } from 'react';

import type { sliderKeys as phone } from './slider-keys';

/** More steps than any slider has. */
const ALL = Number.MAX_SAFE_INTEGER;

const STEPS: Partial<Record<string, number>> = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1, Home: -ALL, End: ALL };

export const sliderKeys = (({ first = 0, at, last, step }) => ({
  tabIndex: 0,
  'aria-valuemin': first,
  'aria-valuemax': last,
  'aria-valuenow': at,
  onKeyDown(event: KeyboardEvent) {
    const by = STEPS[event.key];
    if (!by) return;
    event.preventDefault();
    step(by);
  },
})) satisfies typeof phone;
