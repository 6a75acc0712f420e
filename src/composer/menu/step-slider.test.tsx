/*
 * Tests the slider on two levels: the drag logic by itself, fed with made-up touch events, and the
 * rendered component through its keys. The drag tests share a slider of three steps that is laid
 * out and at rest on step 0 before each test, under a fake clock. The last test goes back to real
 * timers.
 */
import { act, render, screen } from '@testing-library/react';
import type { GestureResponderEvent } from 'react-native';
import { beforeEach, expect, it, vi } from 'vitest';

import { detent } from '@/foundation/haptics';

import { createSlider, stepAt } from './slider-drag';
import { StepSlider } from './step-slider';

vi.mock('@/foundation/haptics', () => ({ detent: vi.fn() }));

/** Three steps at 0, 100 and 200. */
const WIDTH = 222;
/**
 * The page runs 40 ahead of the track, so a move that mixed up the two coordinates would land
 * elsewhere.
 */
const at = (x: number) => ({ nativeEvent: { pageX: 40 + x, locationX: x } }) as GestureResponderEvent;

/**
 * Refuses step 0 and takes the others, which covers both outcomes of a release.
 */
const choose = vi.fn((index: number) => index !== 0);
let slider: ReturnType<typeof createSlider>;
beforeEach(() => {
  vi.clearAllMocks();
  vi.useFakeTimers();
  slider = createSlider(choose);
  slider.laidOut(WIDTH);
  slider.rest(2, 0, WIDTH);
  return () => vi.useRealTimers();
});

/**
 * Each helper reads slider when it is called, as beforeEach replaces it for every test.
 */
const { onResponderGrant: down, onResponderMove: move, onResponderRelease: up } = {
  onResponderGrant: (x: number) => slider.responder.onResponderGrant(at(x)),
  onResponderMove: (x: number) => slider.responder.onResponderMove(at(x)),
  onResponderRelease: () => slider.responder.onResponderRelease(),
};

it('has its steps nearest to where the thumb is', () => {
  // The travel is 222 - 22 = 200, so 49 gives 0.49 and rounds to 0, while 50 gives 0.5 and rounds
  // to 1.
  expect([-9, 49, 50, 149, 150, 999].map((x) => stepAt(x, 2, WIDTH))).toEqual([0, 0, 1, 1, 2, 2]);
  // A single step, or a track narrower than the thumb, leaves nothing to divide by and yields 0.
  expect([stepAt(50, 0, WIDTH), stepAt(50, 2, 10)]).toEqual([0, 0]);
});

it('marks each step that the thumb crosses, and chooses the last one when the finger lifts', () => {
  // Taken hold of beside its middle, the thumb stays under the finger.
  down(16);
  for (let x = 16; x <= 216; x += 5) move(x);
  // The finger came down 5 beside the thumb's middle at 11, so the end is 216 - 5 - 11 = 200.
  expect(slider.offset.get()).toBe(200);
  expect(detent).toHaveBeenCalledTimes(2);
  expect(choose).not.toHaveBeenCalled();
  up();
  // The second lift finds no drag and must not choose again.
  up();
  expect(choose.mock.calls).toEqual([[2]]);
  expect(slider.over.get()).toBe(2);
  slider.rest(2, 2, WIDTH);
  expect(slider.over.get()).toBeNull();
});

it('lets the thumb run to a finger that came down elsewhere', () => {
  down(111);
  expect(slider.over.get()).toBe(1);
  expect(detent).toHaveBeenCalledOnce();
  // Goes past the 180 ms of catching up, after which a move sets the offset directly: 20 - 11 = 9.
  vi.advanceTimersByTime(200);
  move(20);
  expect(slider.offset.get()).toBe(9);
  up();
  expect(choose).toHaveBeenCalledWith(0);
  expect(slider.over.get()).toBeNull();
});

it('moves by keys as well, and not past its ends', () => {
  vi.useRealTimers();
  const steps = ['low', 'high'].map((value) => ({ value, label: value }));
  const onChange = vi.fn();
  const { rerender } = render(<StepSlider steps={steps} value="gone" onChange={onChange} label="Thinking" />);
  const track = screen.getByRole('slider', { name: 'Thinking' });
  // An unknown value falls back to the first step.
  expect(track.getAttribute('aria-valuetext')).toBe('low');
  const key = (name: string) =>
    act(() => void track.dispatchEvent(new KeyboardEvent('keydown', { key: name, bubbles: true })));
  key('ArrowRight');
  // The value belongs to the parent, so the second ArrowRight meets the end only after this.
  rerender(<StepSlider steps={steps} value="high" onChange={onChange} label="Thinking" />);
  key('ArrowRight');
  key('ArrowLeft');
  expect(onChange.mock.calls).toEqual([['high'], ['low']]);
});
