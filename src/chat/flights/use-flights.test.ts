/*
 * Checks what the launcher does with a sent message: fly its row along with the glide, only glide,
 * or let it stand. `launch` sets up a page, a list and a row with fixed places on the screen,
 * registers a flight and a held reply, and then runs the launcher once. The tests vary the way,
 * the motion setting or the row, and read the result from the mocks for landing, flying and
 * releasing.
 */
import type { HostInstance, View } from 'react-native';
import { makeMutable } from 'react-native-reanimated';
import { beforeEach, expect, it, vi } from 'vitest';

import { launchFlight, peekFlight } from '@/flights/flights';
import type { ChatScrollHandle } from '@/platform/chat-scroll-view';

import { createLauncher } from './use-flights';

const at = (x: number, y: number, width: number, height: number) =>
  ({ getBoundingClientRect: () => ({ x, y, width, height }) }) as HostInstance;

const origin = { text: { x: 30, y: 790, width: 200, height: 24 }, tiles: [] };
const progress = makeMutable(0);
const release = vi.fn();
const land = vi.fn();
const fly = vi.fn();

function launch({ way = 500, reduceMotion = false, row = at(16, 500, 358, 42) as HostInstance | null } = {}) {
  const content = at(0, -1450, 390, 2100);
  const launcher = createLauncher({
    pageRef: { current: at(0, 50, 390, 800) as View },
    listRef: { current: { getInnerViewRef: () => content } as ChatScrollHandle },
    placeSent: (_key, y, contentHeight) => {
      // Places on the screen must arrive as places in the content: the row at 500 in content that
      // starts at -1450 lies at 500 + 1450 = 1950.
      expect([y, contentHeight]).toEqual([1950, 2100]);
      return { from: 1500, to: 1500 + way, pageHeight: 800 };
    },
    fly,
  });
  launchFlight('a', origin);
  launcher.holdReply('a', release);
  launcher.requestFlight({ key: 'a', origin, row, parts: { words: at(216, 509, 140, 24), tiles: new Map() }, progress, land });
  launcher.launch(reduceMotion);
  // Whatever way it ends, the flight must be claimed and not stay waiting.
  expect(peekFlight('a')).toBeNull();
}

// The mocks are shared by all tests, and the checks below count their calls.
beforeEach(() => void vi.clearAllMocks());

it('flies a row with the glide, and leaves the reply to its own time', () => {
  launch();
  // The shift leads from where the words stand back to where they were typed: 186 to the left and
  // 281 down.
  expect(land).toHaveBeenCalledWith(expect.objectContaining({ x: 30 - 216, y: 790 - 509 }));
  expect(fly).toHaveBeenCalledWith(1500, 2000, progress);
  expect(release).not.toHaveBeenCalled();
});

it.each([
  ['motion is reduced', { way: 500, reduceMotion: true }],
  ['the way is longer than a page', { way: 801 }],
])('only glides when %s, and shows the reply at once', (_why, options) => {
  launch(options);
  expect(land).toHaveBeenCalledWith(null);
  // NaN leaves the start to wherever the view is by then, and null means that no row rides along.
  expect(fly).toHaveBeenCalledWith(NaN, 1500 + options.way, null);
  expect(release).toHaveBeenCalledOnce();
});

it('lets a message stand when it cannot be measured', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const broken = { getBoundingClientRect: () => { throw new Error('gone'); } } as unknown as HostInstance;
  // Both launches add to the same mocks, hence two landings and two releases, but just one
  // warning.
  for (const row of [null, broken]) launch({ row });
  expect(land.mock.calls).toEqual([[null], [null]]);
  expect(fly).not.toHaveBeenCalled();
  expect(release).toHaveBeenCalledTimes(2);
  expect(warn).toHaveBeenCalledOnce();
});
