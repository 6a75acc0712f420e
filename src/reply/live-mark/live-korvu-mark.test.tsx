/*
 * Renders the mark under fake time and reads its drawing back from the `d` of its paths. Each test
 * sets the mode, the pause or the motion setting, lets time pass frame by frame, and then compares
 * the shapes drawn and whether a timer still waits. The motion setting is a store that the tests
 * share, so it is put back before each one.
 */
import { act, render } from '@testing-library/react';
import { afterAll, beforeEach, expect, it, vi } from 'vitest';

import { createStore } from '@/foundation/store';

import type { Mode } from './engine';
import { LiveKorvuMark } from './live-korvu-mark';

const phone = vi.hoisted(() => ({ reduces: null as unknown as ReturnType<typeof createStore<boolean>> }));
// The factory may run before this module's own imports are ready, so it loads the store itself and
// hands it out through `phone`.
vi.mock('@/foundation/reduced-motion', async () => {
  const { createStore, useStore } = await import('@/foundation/store');
  phone.reduces = createStore(false);
  return { useReducedMotion: () => useStore(phone.reduces), isReducedMotion: () => phone.reduces.get() };
});

const mark = (mode: Mode, paused = false) => <LiveKorvuMark mode={mode} size={20} color="black" paused={paused} />;
const drawing = () => [...document.querySelectorAll('path')].map((path) => path.getAttribute('d')).join();
/**
 * Counts in the first path only, the newest exposure. Each petal drawn begins with one M: the mark
 * gives 12 and the ring 8, as four petals are hidden there.
 */
const shapes = () => document.querySelector('path')?.getAttribute('d')?.match(/M/g)?.length;
const isMoving = () => vi.getTimerCount() > 0;

const pass = async (ms: number) => {
  for (let passed = 0; passed < ms; passed += 16) await act(() => vi.advanceTimersByTimeAsync(16));
};

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'requestAnimationFrame', 'performance', 'Date'] });
  phone.reduces.set(false);
});
afterAll(() => void vi.useRealTimers());

it('asks for frames only while its petals move', async () => {
  const { rerender } = render(mark('logo'));
  await pass(50);
  expect([shapes(), isMoving()]).toEqual([12, false]);

  rerender(mark('dots'));
  await pass(400);
  const spinning = drawing();
  await pass(1000);
  expect([shapes(), isMoving()]).toEqual([8, true]);
  expect(drawing()).not.toBe(spinning);

  rerender(mark('logo'));
  // A petal's way back lasts 680 ms and the last of twelve sets out 11 × 8 = 88 ms late, so 900 ms
  // outlast it.
  await pass(900);
  expect([shapes(), isMoving()]).toEqual([12, false]);
});

it('stands still out of sight, and goes on when it returns', async () => {
  const { rerender } = render(mark('dots'));
  await pass(600);
  rerender(mark('dots', true));
  await pass(50);
  const last = drawing();
  await pass(500);
  expect([drawing(), isMoving()]).toEqual([last, false]);
  rerender(mark('dots'));
  await pass(100);
  expect(isMoving()).toBe(true);
});

it('shows still dots, and jumps between both, when the person wants no motion', async () => {
  phone.reduces.set(true);
  const { rerender } = render(mark('dots'));
  await pass(50);
  expect([shapes(), isMoving()]).toEqual([8, false]);
  rerender(mark('logo'));
  await pass(50);
  expect([shapes(), isMoving()]).toEqual([12, false]);
});
