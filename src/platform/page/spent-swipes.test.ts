import { expect, it } from 'vitest';

import { endSwipesWithFinger } from './spent-swipes';

it('takes swipes from the browser where it may not scroll with them, and no others', () => {
  document.body.innerHTML = `
    <main style="touch-action: pan-y">
      <p id="words"></p>
      <section style="overflow-x: auto"><p id="table"></p></section>
      <section style="overflow-y: auto; touch-action: pan-y"><p id="list"></p></section>
    </main>
    <p id="beside"></p>`;
  Object.defineProperty(document.querySelector('section'), 'scrollWidth', { value: 900 });
  endSwipesWithFinger();
  const isTaken = (id: string, [x, y]: [number, number], fingers = 1) => {
    const target = document.getElementById(id)!;
    const touch = (type: string, clientX: number, clientY: number) => {
      const touches = Array.from({ length: fingers }, () => ({ clientX, clientY }));
      const event = Object.assign(new Event(type, { bubbles: true, cancelable: true }), { touches });
      target.dispatchEvent(event);
      return event.defaultPrevented;
    };
    touch('touchstart', 100, 100);
    expect(touch('touchmove', 102, 100)).toBe(false);
    const isTakenFirst = touch('touchmove', 100 + x, 100 + y);
    // A browser would begin with any later stretch.
    expect(touch('touchmove', 100 + 2 * x, 100 + 2 * y)).toBe(isTakenFirst);
    return isTakenFirst;
  };
  expect(['words', 'table', 'list', 'beside'].map((id) => isTaken(id, [30, 5]))).toEqual([true, false, true, false]);
  expect(['words', 'table', 'list', 'beside'].map((id) => isTaken(id, [5, 30]))).toEqual([false, false, false, false]);
  expect(isTaken('words', [30, 5], 2)).toBe(false);
});
