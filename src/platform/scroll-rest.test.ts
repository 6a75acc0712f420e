import { renderHook } from '@testing-library/react';
import type { ScrollView } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';

import { useScrollRest } from './scroll-rest';

afterEach(() => {
  vi.useRealTimers();
  Reflect.deleteProperty(window, 'onscrollend');
});

it.each([true, false])('tells once where a scroller has come to rest (the browser says when: %s)', (says) => {
  vi.useFakeTimers();
  Reflect.deleteProperty(window, 'onscrollend');
  if (says) Object.assign(window, { onscrollend: null });
  const element = document.createElement('div');
  const onRest = vi.fn();
  renderHook(() => useScrollRest({ current: { getScrollableNode: () => element } as unknown as ScrollView }, onRest));

  for (const x of [100, 250, 390]) {
    element.scrollLeft = x;
    element.dispatchEvent(new Event('scroll'));
    vi.advanceTimersByTime(16);
  }
  expect(onRest).not.toHaveBeenCalled();
  if (says) element.dispatchEvent(new Event('scrollend'));
  vi.advanceTimersByTime(1000);
  expect(onRest.mock.calls).toEqual([[390]]);
});
