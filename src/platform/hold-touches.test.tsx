import { fireEvent, render, screen } from '@testing-library/react';
import { View } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import type * as phone from './hold-touches';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('holds touches in a browser until a busy page has shown some frames', async () => {
  const file = './hold-touches.web.ts';
  const { holdTouches, MOTION_MS } = (await import(/* @vite-ignore */ file)) as typeof phone;
  const frames = vi.spyOn(window, 'requestAnimationFrame').mockReturnValue(1);
  const isHeld = () => document.querySelector('body > [style*=fixed]') !== null;
  let now = 0;
  const draw = (ms: number) => frames.mock.lastCall![0]((now += ms));
  holdTouches();
  vi.advanceTimersByTime(2 * MOTION_MS);
  for (const ms of [900, 900, 16, 16]) draw(ms);
  expect(isHeld()).toBe(true);
  for (let ms = 0; ms < MOTION_MS; ms += 16) if (isHeld()) draw(16);
  expect(isHeld()).toBe(false);
  frames.mockRestore();
});

it('lets the second tap of two press nothing on phones, and taps on elsewhere', async () => {
  // Without its ending, the browser's file would be found.
  const file = './hold-touches.ts';
  const { holdTouches, holdTouchesHere, MOTION_MS, touchGate } = (await import(/* @vite-ignore */ file)) as typeof phone;
  const press = vi.fn();
  render(
    <View {...touchGate}>
      <View testID="button" onStartShouldSetResponder={() => true} onResponderRelease={press} />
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
});
