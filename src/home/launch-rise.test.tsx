import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeAll, expect, it, vi } from 'vitest';

import { launchPhase } from '@/app-state/launch';

import { LaunchRise } from './launch-rise';

const phone = vi.hoisted(() => ({ reducesMotion: false }));
vi.mock('@/foundation/reduced-motion', () => ({ isReducedMotion: () => phone.reducesMotion }));

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const offset = () => parseFloat(screen.getByTestId('bar').style.transform.replace('translateY(', ''));
const mount = () => render(<LaunchRise from={-10} order={1} testID="bar" />);

beforeAll(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'requestAnimationFrame', 'performance', 'Date'] });
});

afterEach(async () => {
  cleanup();
  await pass(100);
  phone.reducesMotion = false;
  launchPhase.set('splash');
});

it('stays off its place under the splash, then rises in its turn', async () => {
  mount();
  await pass(3000);
  expect(offset()).toBe(-10);
  launchPhase.set('arriving');
  await pass(90);
  expect(offset()).toBe(-10);
  await pass(60);
  expect(offset()).toBeGreaterThan(-10);
  await pass(1500);
  expect(offset()).toBe(0);
});

it('rises at once when it is first drawn while the home page arrives', async () => {
  launchPhase.set('arriving');
  mount();
  expect(offset()).toBe(-10);
  await pass(2000);
  expect(offset()).toBe(0);
});

it.each([
  { when: 'motion is reduced', phase: 'splash', reducesMotion: true },
  { when: 'the launch is over', phase: 'done', reducesMotion: false },
] as const)('stands in its place from the first when $when', ({ phase, reducesMotion }) => {
  phone.reducesMotion = reducesMotion;
  launchPhase.set(phase);
  mount();
  expect(offset()).toBe(0);
});
