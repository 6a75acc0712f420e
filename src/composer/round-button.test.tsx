/*
 * Presses the round button while its mode changes beneath the finger, and checks which presses
 * count. Fake timers set the gaps between taps, and each act is recorded under the mode whose face
 * was pressed.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { RoundButton, type RoundMode } from './round-button';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('does not take the second of two quick taps for a press of the face that has come under it', () => {
  const acts: RoundMode[] = [];
  const face = (mode: RoundMode) => <RoundButton mode={mode} enabled onPress={() => acts.push(mode)} />;
  const tap = () => fireEvent.click(screen.getByRole('button'));
  const { rerender } = render(face('send'));
  tap();
  rerender(face('stop'));
  vi.advanceTimersByTime(250);
  tap();
  expect(acts).toEqual(['send']);
  // Now 500 ms after the new face, and the refused tap in between has not started the wait anew.
  vi.advanceTimersByTime(250);
  // The phone's clock may have been put right meanwhile.
  vi.setSystemTime(Date.now() - 3_600_000);
  // A wait measured with Date.now would come out negative here and refuse the tap.
  tap();
  expect(acts).toEqual(['send', 'stop']);
});

it('counts the time between two taps from when a slow phone shows the new face', () => {
  const acts: RoundMode[] = [];
  const face = (mode: RoundMode) => <RoundButton mode={mode} enabled onPress={() => acts.push(mode)} />;
  const tap = () => fireEvent.click(screen.getByRole('button'));
  const frames: (() => void)[] = [];
  // Holds the frame callbacks back until paint runs them, as on a phone that is late to draw.
  vi.stubGlobal('requestAnimationFrame', (run: () => void) => frames.push(run));
  // The list is emptied first, so a callback requested during a paint waits for the next one.
  const paint = () => frames.splice(0).forEach((run) => run());
  const { rerender } = render(face('send'));
  tap();
  rerender(face('stop'));
  vi.advanceTimersByTime(900);
  // Refused although 900 ms have passed, for no frame has been painted yet.
  tap();
  paint();
  paint();
  vi.advanceTimersByTime(300);
  tap();
  expect(acts).toEqual(['send']);
  vi.advanceTimersByTime(100);
  // 400 ms after the second paint the tap counts; at 300 ms it did not.
  tap();
  expect(acts).toEqual(['send', 'stop']);
  vi.unstubAllGlobals();
});

it('begins no call for a tap that came too late to stop the reply', () => {
  const call = vi.fn();
  const face = (mode: RoundMode) => <RoundButton mode={mode} enabled onPress={call} />;
  const { rerender } = render(face('stop'));
  rerender(face('voice'));
  // The taps fall 200, 500 and 900 ms after "Stop" has gone. None of them prolongs the wait, so
  // the one at 1000 ms begins the call.
  for (const wait of [200, 300, 400]) {
    vi.advanceTimersByTime(wait);
    fireEvent.click(screen.getByRole('button'));
    expect(call).not.toHaveBeenCalled();
  }
  vi.advanceTimersByTime(100);
  fireEvent.click(screen.getByRole('button'));
  expect(call).toHaveBeenCalledTimes(1);
});
