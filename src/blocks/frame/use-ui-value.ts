import { useCallback } from 'react';

import { valueKey } from '../controls';
import type { UiElement } from '../ui-node';
import type { UiValue } from '../ui-values';

import { useUiRuntime } from './runtime';

/** The value of a control and its setter. `fallback` is what the control's own markup gives. */
export function useUiValue(node: UiElement, fallback: UiValue): [value: UiValue, setValue: (value: UiValue) => void] {
  const { scope, stored, set } = useUiRuntime();
  const key = valueKey(node);
  const setValue = useCallback((value: UiValue) => set(new Map([[key, value]])), [key, set]);
  if (stored.has(key)) return [stored.get(key), setValue];
  return [scope.has(key) ? scope.get(key) : fallback, setValue];
}
