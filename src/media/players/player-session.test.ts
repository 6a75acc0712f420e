/*
 * Checks how the one player session passes from owner to owner and which start position a player
 * gets. All tests share the module's store, so it is emptied before each of them.
 */
import { beforeEach, expect, test, vi } from 'vitest';

import {
  collapsePlayer,
  expandPlayer,
  notePosition,
  playerSession,
  startPlaying,
  stopPlaying,
  stopWhatPlays,
} from './player-session';

beforeEach(stopWhatPlays);

test('one medium plays at a time', () => {
  const order: string[] = [];
  const unsubscribe = playerSession.subscribe(() => order.push(`told ${playerSession.get()?.owner}`));
  startPlaying('a', () => order.push(`a left for ${playerSession.get()?.owner}`));
  notePosition('a', 12);
  expandPlayer('a');
  // The owner starting again changes nothing: the stage stays full and the first release is kept.
  startPlaying('a');
  expect(playerSession.get()).toMatchObject({ owner: 'a', stage: 'full', startAt: 12 });

  startPlaying('b');
  expect(playerSession.get()).toMatchObject({ owner: 'b', stage: 'inline', startAt: 0 });
  expandPlayer('b');
  // The 12 noted for `a` was dropped when the owner changed.
  expect(playerSession.get()?.startAt).toBe(0);
  stopPlaying('a');
  stopPlaying('b');
  expect(playerSession.get()).toBeNull();
  // Noting a position tells nobody, and neither does a stop by `a`, which no longer owns the
  // session.
  expect(order).toEqual(['told a', 'told a', 'a left for b', 'told b', 'told b', 'told undefined']);
  unsubscribe();
});

test('full screen and back go on where the player was', () => {
  startPlaying('a');
  const told = vi.fn();
  const unsubscribe = playerSession.subscribe(told);
  collapsePlayer('a');
  for (const wrong of [-1, NaN, Infinity]) notePosition('a', wrong);
  notePosition('b', 5);
  expect(told).not.toHaveBeenCalled();
  for (const [seconds, move] of [[3, expandPlayer], [7, collapsePlayer], [9, expandPlayer]] as const) {
    notePosition('a', seconds);
    move('a');
    expect(playerSession.get()?.startAt).toBe(seconds);
  }
  unsubscribe();
});
