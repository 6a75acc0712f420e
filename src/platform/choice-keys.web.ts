import type { KeyboardEvent } from 'react';

import type { choiceKeys as phone } from './choice-keys';

const STEPS: Partial<Record<string, number>> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 };

/** The arrow keys walk through a group. They choose nothing, as some choices lead on at once. */
function walk(from: EventTarget & Element, step: number): boolean {
  const group = from.closest('[role=radiogroup]');
  const radios = group ? [...group.querySelectorAll<HTMLElement>('[role=radio][tabindex="0"]')] : [];
  const at = radios.findIndex((radio) => radio === from);
  radios[(at + step + radios.length) % radios.length]?.focus();
  return at >= 0;
}

/** The space bar presses plain buttons by itself, but no other role. */
export const choiceKeys = ((press) => {
  const keys = {
    onKeyDownCapture(event: KeyboardEvent) {
      const step = STEPS[event.key];
      if (step && event.currentTarget instanceof Element && walk(event.currentTarget, step)) event.preventDefault();
      if (event.key !== ' ') return;
      event.preventDefault();
      if (!event.repeat) press();
    },
  };
  return keys as object;
}) satisfies typeof phone;
