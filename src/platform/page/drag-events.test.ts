import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { followDrags } from './drag-events';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('sees the end of a drag that began on a word which is gone by then', () => {
  const view = document.createElement('div');
  const word = view.appendChild(document.createElement('span'));
  const touch = (type: string, ...touches: object[]) =>
    word.dispatchEvent(Object.assign(new Event(type, { bubbles: true }), { touches }));
  const drag = { onBegin: vi.fn(), onEnd: vi.fn(), isOwnMove: () => false };
  const stop = followDrags(view, drag);

  touch('touchstart', { clientX: 0, clientY: 300 });
  word.remove();
  view.dispatchEvent(new Event('scroll'));
  vi.advanceTimersByTime(1000);
  expect([drag.onBegin.mock.calls.length, drag.onEnd.mock.calls.length]).toEqual([1, 0]);

  touch('touchend');
  vi.advanceTimersByTime(100);
  expect(drag.onEnd).toHaveBeenCalledOnce();
  stop();
});
