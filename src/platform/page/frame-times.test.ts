import { afterEach, expect, it, vi } from 'vitest';

import { keepFrameTimes } from './frame-times';

const { requestAnimationFrame } = window;
afterEach(() => {
  window.requestAnimationFrame = requestAnimationFrame;
});

it('gives no frame a time before the request for it, as after a busy moment', () => {
  let due = 0;
  window.requestAnimationFrame = (draw) => {
    draw(due);
    return 1;
  };
  keepFrameTimes();
  const draw = vi.fn<(time: number) => void>();
  const asked = performance.now();
  window.requestAnimationFrame(draw);
  due = asked + 10_000;
  window.requestAnimationFrame(draw);
  const [late, punctual] = draw.mock.calls.map(([time]) => time);
  expect(late).toBeGreaterThanOrEqual(asked);
  expect(punctual).toBe(due);
});
