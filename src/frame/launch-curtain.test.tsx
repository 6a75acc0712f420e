import { act, cleanup, render } from '@testing-library/react';
import { afterEach, beforeAll, expect, it, vi } from 'vitest';

import { homeMark, homeStanding, launchPhase, markLanded } from '@/app-state/launch';
import { splash } from '@/platform/splash';

import { LaunchCurtain } from './launch-curtain';

const phone = vi.hoisted(() => ({ reducesMotion: false, tellsEnds: true }));

vi.mock('@/foundation/reduced-motion', () => ({ useReducedMotion: () => phone.reducesMotion }));
vi.mock('react-native-worklets', async (original) => {
  const worklets = await original<typeof import('react-native-worklets')>();
  return {
    ...worklets,
    scheduleOnRN: (...call: Parameters<typeof worklets.scheduleOnRN>) => phone.tellsEnds && worklets.scheduleOnRN(...call),
  };
});

const hideSplash = vi.spyOn(splash, 'hide');

/** Time passes in small steps, between which React draws. */
async function pass(ms: number) {
  for (let passed = 0; passed < ms; passed += 10) await act(() => vi.advanceTimersByTimeAsync(10));
}

/** The animations move once a frame, so they end up to two frames late. */
const FRAMES = 34;

const curtainMark = () => document.querySelector('svg')?.parentElement?.style;

beforeAll(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'requestAnimationFrame', 'performance', 'Date'] });
  // The test page lays nothing out, so a view hears of its size as soon as it asks.
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(private readonly tell: (entries: { target: Element }[]) => void) {}
      observe = (target: Element) => this.tell([{ target }]);
      unobserve = () => {};
      disconnect = () => {};
    },
  );
});

afterEach(async () => {
  cleanup();
  // What the animations still have to tell belongs to this test.
  await pass(100);
  hideSplash.mockClear();
  Object.assign(phone, { reducesMotion: false, tellsEnds: true });
  launchPhase.set('splash');
  homeStanding.set('unknown');
  homeMark.set(null);
  markLanded.set(0);
  await pass(100);
});

it('keeps the splash up until the app is ready', async () => {
  const { rerender } = render(<LaunchCurtain ready={false} toHome={false} />);
  await pass(10_000);
  expect(launchPhase.get()).toBe('splash');
  expect(hideSplash).not.toHaveBeenCalled();

  rerender(<LaunchCurtain ready toHome={false} />);
  await pass(10);
  expect(launchPhase.get()).toBe('arriving');
  expect(hideSplash).toHaveBeenCalledOnce();
});

it.each([
  { when: 'nobody is signed in', toHome: false, home: 'standing', reducesMotion: false },
  { when: 'motion is reduced', toHome: true, home: 'standing', reducesMotion: true },
  { when: 'the home page has gone away', toHome: true, home: 'gone', reducesMotion: false },
] as const)('fades at once when $when', async ({ toHome, home, reducesMotion }) => {
  phone.reducesMotion = reducesMotion;
  homeStanding.set(home);
  render(<LaunchCurtain ready toHome={toHome} />);
  await pass(10);
  expect(markLanded.get()).toBe(1);
  await pass(300);
  expect(launchPhase.get()).toBe('arriving');
  await pass(20 + FRAMES);
  expect(launchPhase.get()).toBe('done');
  expect(document.querySelector('svg')).toBeNull();
});

it('flies to a standing home page and hands over to its mark', async () => {
  homeStanding.set('standing');
  homeMark.set({ x: 100, y: 300, size: 40 });
  render(<LaunchCurtain ready toHome />);
  await pass(680);
  expect(markLanded.get()).toBe(0);
  expect(parseFloat(curtainMark()?.width ?? '')).toBeCloseTo(40, 0);
  expect(parseFloat(curtainMark()?.left ?? '')).toBeCloseTo(80, 0);
  await pass(10 + FRAMES);
  expect(markLanded.get()).toBe(1);
  expect(launchPhase.get()).toBe('done');
});

it('waits 1500 ms for the home page, and then no longer', async () => {
  render(<LaunchCurtain ready toHome />);
  await pass(1490);
  expect(launchPhase.get()).toBe('splash');
  await pass(20);
  expect(markLanded.get()).toBe(1);
  act(() => homeStanding.set('standing'));
  await pass(330 + FRAMES);
  expect(launchPhase.get()).toBe('done');
  expect(hideSplash).toHaveBeenCalledOnce();
});

it('still flies when the home page stands within the wait', async () => {
  render(<LaunchCurtain ready toHome />);
  await pass(1400);
  act(() => homeStanding.set('standing'));
  await pass(400);
  expect([launchPhase.get(), markLanded.get()]).toEqual(['arriving', 0]);
});

it('fades the flying mark when the home page goes away under it', async () => {
  homeStanding.set('standing');
  homeMark.set({ x: 100, y: 300, size: 40 });
  render(<LaunchCurtain ready toHome />);
  await pass(300);
  expect(curtainMark()?.opacity).toBe('1');
  homeMark.set(null);
  await pass(160 + 2 * FRAMES);
  expect(curtainMark()?.opacity).toBe('0');
  expect(launchPhase.get()).toBe('arriving');
});

it.each(['standing', 'gone'] as const)('is over after 1090 ms when no motion tells its end (home page %s)', async (home) => {
  phone.tellsEnds = false;
  homeStanding.set(home);
  render(<LaunchCurtain ready toHome />);
  await pass(1080);
  expect(launchPhase.get()).toBe('arriving');
  await pass(20);
  expect([launchPhase.get(), markLanded.get()]).toEqual(['done', 1]);
});
