import { expect, it, vi } from 'vitest';

import { dropSlippedTaps } from './slipped-taps.web';

it('drops the click of a tap under which another control has come', () => {
  document.body.innerHTML = `
    <div tabindex="0" id="card"><p id="words">Beans</p><button id="more">More</button></div>
    <div tabindex="0" id="next">Peas</div>
    <p id="ground">Plain words</p>`;
  dropSlippedTaps();
  const onClick = vi.fn();
  document.body.addEventListener('click', onClick);
  const isHeard = (from: string, to: string, pointerType = 'touch', between = () => {}) => {
    onClick.mockClear();
    document.getElementById(from)!.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, pointerType }));
    between();
    document.getElementById(to)!.dispatchEvent(new PointerEvent('click', { bubbles: true, pointerType }));
    return onClick.mock.calls.length === 1;
  };
  expect(isHeard('words', 'next')).toBe(false);
  expect(isHeard('words', 'card')).toBe(true);
  expect(isHeard('words', 'more')).toBe(true);
  expect(isHeard('ground', 'next')).toBe(true);
  expect(isHeard('words', 'next', 'mouse')).toBe(true);

  isHeard('words', 'card');
  document.getElementById('next')!.dispatchEvent(new PointerEvent('click', { bubbles: true, pointerType: 'touch' }));
  expect(onClick, 'a field hears the click that its label hands on').toHaveBeenCalledTimes(2);

  const redraw = () => (document.getElementById('next')!.outerHTML = '<div tabindex="0" id="next">Peas</div>');
  expect(isHeard('next', 'next', 'touch', redraw)).toBe(true);
  // What holds back the second of two taps goes away by itself.
  const clear = () => document.getElementById('ground')!.remove();
  expect(isHeard('ground', 'next', 'touch', clear)).toBe(false);
  const leave = () => document.getElementById('card')!.remove();
  expect(isHeard('words', 'next', 'touch', leave)).toBe(false);
});
