import { fireEvent, render, screen } from '@testing-library/react';
import { View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';

import type * as phone from './taps';
import { closeByTouchBeside, coveredTop, holdTouches, ignoreRelease, MOTION_MS } from './taps.web';

afterEach(() => vi.useRealTimers());

it('holds touches in a browser until a busy page has shown some frames', () => {
  const frames = vi.spyOn(window, 'requestAnimationFrame').mockReturnValue(1);
  const isHeld = () => document.querySelector('body > [style*=fixed]') !== null;
  let now = 0;
  const draw = (ms: number) => frames.mock.lastCall![0]((now += ms));
  holdTouches();
  for (const ms of [900, 900, 16, 16]) draw(ms);
  expect(isHeld()).toBe(true);
  for (let ms = 0; ms < MOTION_MS; ms += 16) if (isHeld()) draw(16);
  expect(isHeld()).toBe(false);
  frames.mockRestore();
});

it('ignores the click of the press that is on, and no later one', () => {
  const onClick = vi.fn();
  document.body.addEventListener('click', onClick);
  const tell = (...names: string[]) => {
    for (const name of names) {
      // As a person's own press: the app's clicks are never ignored.
      const event = Object.defineProperty(new Event(name, { bubbles: true }), 'isTrusted', { value: true });
      document.body.dispatchEvent(event);
    }
  };
  tell('pointerdown');
  ignoreRelease();
  tell('pointerup', 'click');
  expect(onClick).not.toHaveBeenCalled();

  tell('pointerdown', 'pointercancel');
  ignoreRelease();
  tell('pointerdown', 'pointerup', 'click');
  expect(onClick).toHaveBeenCalledOnce();
});

it('drops the click of a tap under which another control has come', () => {
  document.body.innerHTML = `
    <div tabindex="0" id="card"><p id="words">Beans</p><button id="more">More</button></div>
    <div tabindex="0" id="next">Peas</div>
    <p id="ground">Plain words</p>`;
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

it('presses nothing that a bar hides in a browser, unless a key does', () => {
  const press = vi.fn();
  render(
    <View {...coveredTop(56)}>
      <button onClick={press}>Retry</button>
    </View>,
  );
  const pressAt = (clientY: number, detail = 1) => fireEvent.click(screen.getByText('Retry'), { clientY, detail });
  pressAt(50);
  expect(press).not.toHaveBeenCalled();
  pressAt(60);
  pressAt(0, 0);
  expect(press).toHaveBeenCalledTimes(2);
});

it('only closes what stands open with the first press beside it', () => {
  document.body.innerHTML = '<div id="row"><button>Remove</button></div><button id="other">Switch off</button>';
  const [onClick, close] = [vi.fn(), vi.fn()];
  document.body.addEventListener('click', onClick);
  const press = (selector: string) => {
    for (const name of ['pointerdown', 'click']) {
      document.querySelector(selector)!.dispatchEvent(new PointerEvent(name, { bubbles: true, pointerType: 'touch' }));
    }
    return [close.mock.calls.length, onClick.mock.calls.length];
  };
  const end = closeByTouchBeside(document.getElementById('row') as never, close);
  expect(press('#row button')).toEqual([0, 1]);
  expect(press('#other')).toEqual([1, 1]);
  expect(press('#other')).toEqual([1, 2]);
  end();
});

it('lets the second tap of two press nothing on phones, and taps on elsewhere', async () => {
  // Without its ending, the browser's file would be found.
  const file = './taps.ts';
  const { closeByTouchBeside: closeBeside, coveredTop, holdTouches, holdTouchesHere, MOTION_MS, touchGate } = (await import(/* @vite-ignore */ file)) as typeof phone;
  const press = vi.fn();
  render(
    <View {...touchGate}>
      <View {...coveredTop(56)}>
        <View testID="button" onStartShouldSetResponder={() => true} onResponderRelease={press} />
      </View>
    </View>,
  );
  const button = screen.getByTestId('button');
  const presses = (pageY: number) => {
    press.mockClear();
    const finger = { identifier: 0, target: button, pageX: 0, pageY, clientX: 0, clientY: pageY, force: 1 };
    fireEvent.touchStart(button, { touches: [finger], changedTouches: [finger] });
    fireEvent.touchEnd(button, { touches: [], changedTouches: [finger] });
    return press.mock.calls.length === 1;
  };
  vi.useFakeTimers();
  expect(presses(50), 'what lies under a bar').toBe(false);
  expect(presses(200)).toBe(true);
  holdTouchesHere();
  expect([presses(210), presses(300)]).toEqual([false, true]);
  vi.advanceTimersByTime(MOTION_MS);
  expect(presses(210)).toBe(true);
  holdTouches(500);
  expect(presses(700)).toBe(false);
  // The phone's clock may be put right meanwhile.
  vi.setSystemTime(Date.now() - 3_600_000);
  vi.advanceTimersByTime(500);
  expect(presses(700)).toBe(true);

  const close = vi.fn();
  closeBeside({ getBoundingClientRect: () => new DOMRect(0, 200, 390, 44) } as never, close);
  expect([presses(220), presses(300), presses(300)]).toEqual([true, false, true]);
  expect(close).toHaveBeenCalledOnce();
});
