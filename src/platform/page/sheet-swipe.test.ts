import { expect, it, vi } from 'vitest';

import { followSwipes } from './sheet-swipe';

it('lets go of a held sheet also when a second finger has come', () => {
  const sheet = document.createElement('div');
  const touch = (type: string, ...fingers: number[]) => {
    const touches = fingers.map((clientY) => ({ clientX: 0, clientY }));
    sheet.dispatchEvent(Object.assign(new Event(type), { touches }));
  };
  const swipe = { onMove: vi.fn(), onEnd: vi.fn() };
  followSwipes(sheet, swipe);

  touch('touchstart', 100);
  touch('touchmove', 110);
  touch('touchstart', 110, 300);
  touch('touchmove', 120, 300);
  touch('touchend', 300);
  expect(swipe.onMove.mock.calls).toEqual([[10], [20]]);
  expect(swipe.onEnd).toHaveBeenCalledOnce();
});

it.each([
  ['is flung', 20, true],
  ['is pulled a little, rests and is let go', 500, false],
])('a sheet that %s closes or stays', (_, rest, closes) => {
  const sheet = document.createElement('div');
  Object.defineProperty(sheet, 'offsetHeight', { value: 500 });
  const onEnd = vi.fn();
  followSwipes(sheet, { onMove: vi.fn(), onEnd });
  let now = 0;
  const touch = (wait: number, type: string, ...fingers: number[]) => {
    now += wait;
    const event = Object.assign(new Event(type), { touches: fingers.map((clientY) => ({ clientX: 0, clientY })) });
    sheet.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: now }));
  };
  touch(0, 'touchstart', 100);
  for (const y of [120, 140, 160]) touch(16, 'touchmove', y);
  touch(rest, 'touchend');
  expect(onEnd).toHaveBeenCalledWith(closes);
});
