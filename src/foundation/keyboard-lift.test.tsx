import { renderHook } from '@testing-library/react';
import { makeMutable } from 'react-native-reanimated';
import { expect, it, vi } from 'vitest';

import { useKeyboard } from '@/platform/keyboard';

import { useKeyboardLift, useKeyboardLiftSource } from './keyboard-lift';

type Moves = Record<'onStart' | 'onMove' | 'onInteractive' | 'onEnd', (step: { height: number; progress: number }) => void>;

const phone = vi.hoisted(() => ({ isReduced: false, moves: {} as Moves }));

vi.mock('./reduced-motion', () => ({ useReducedMotion: () => phone.isReduced }));
vi.mock('@/platform/keyboard', () => {
  const open = { height: makeMutable(-120), progress: makeMutable(0.4) };
  return { useKeyboard: () => open, useKeyboardMoves: (moves: Moves) => (phone.moves = moves) };
});

const lift = () => {
  const { height, progress } = renderHook(useKeyboardLift).result.current;
  return [height.get(), progress.get()];
};

/** Until the UI thread has done what it was asked. */
const uiTurn = () => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)));

it.each([
  { isReduced: false, started: [-120, 0.4], moving: [-150, 0.5] },
  { isReduced: true, started: [-300, 1], moving: [-300, 1] },
])('rises with the keyboard, or at once when motion is reduced ($isReduced)', async ({ isReduced, started, moving }) => {
  phone.isReduced = isReduced;
  renderHook(useKeyboardLiftSource);
  await uiTurn();
  expect(lift()).toEqual([-120, 0.4]);
  phone.moves.onStart({ height: 300, progress: 1 });
  expect(lift()).toEqual(started);
  phone.moves.onMove({ height: 150, progress: 0.5 });
  expect(lift()).toEqual(moving);
  phone.moves.onInteractive({ height: 90, progress: 0.3 });
  expect(lift()).toEqual([-90, 0.3]);
  phone.moves.onEnd({ height: 0, progress: 0 });
  expect(lift()).toEqual([-0, 0]);
});

it('begins where the keyboard is by then, as when it goes while the screen comes', async () => {
  const { height, progress } = renderHook(useKeyboard).result.current;
  renderHook(useKeyboardLiftSource);
  height.set(-40);
  progress.set(0.1);
  await uiTurn();
  expect(lift()).toEqual([-40, 0.1]);
});
