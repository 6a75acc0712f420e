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
