import { expect, test, vi } from 'vitest';

import { followMacPinch } from './mac-pinch';

const pinch = (view: HTMLElement, type: string, scale: number) => {
  const event = Object.assign(new Event(type, { cancelable: true }), { scale, clientX: 150, clientY: 90 });
  view.dispatchEvent(event);
  return event.defaultPrevented;
};

test.each([
  ['a Mac zooms what is under it, not the page', 0, true],
  ['a phone is left to the touches', 5, false],
])('a pinch on %s', (_, maxTouchPoints, isHeard) => {
  vi.stubGlobal('navigator', { maxTouchPoints });
  const view = document.createElement('div');
  view.getBoundingClientRect = () => new DOMRect(100, 50, 400, 300);
  const told: unknown[] = [];
  const ending = new AbortController();
  const tell = (...where: number[]) => void told.push(where);
  followMacPinch(view, { begin: tell, move: tell, end: () => void told.push('end') }, ending.signal);

  const kept = [pinch(view, 'gesturestart', 1), pinch(view, 'gesturechange', 1.5), pinch(view, 'gestureend', 1.5)];
  expect(kept).toEqual([isHeard, isHeard, isHeard]);
  expect(told).toEqual(isHeard ? [[1, 50, 40], [1.5, 50, 40], 'end'] : []);

  ending.abort();
  expect(pinch(view, 'gesturechange', 2)).toBe(false);
  vi.unstubAllGlobals();
});
