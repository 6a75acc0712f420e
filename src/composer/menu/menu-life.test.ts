/*
 * Runs the menu's life cycle against recorded moves and a fake clock. `fakeMoves` logs each call
 * and holds on to the callbacks of moves that report their end; a test calls `finish` to let them
 * end, and advances the timers for what the life cycle delays itself. Each test starts with a new
 * menu and new moves, and checks either the log or the view.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { createMenuLife } from './menu-life';

const AROUND = {
  plus: { x: 14, y: 765, width: 44, height: 44 },
  capsule: { x: 12, y: 763, width: 366, height: 48 },
  window: { width: 390, height: 844 },
  safeTop: 47,
  dockBottom: 33,
};
const SHAPE = { rows: 6, dropRows: 0, width: 250 };

/** Moves that the test ends. As in the app, one that gives way to another never tells of its end. */
function fakeMoves() {
  const log: string[] = [];
  let onGone: (() => void) | null = null;
  let onRows: (() => void) | null = null;
  const note = (word: string) => () => void log.push(word);
  return {
    log,
    // Placing the card drops both callbacks, so a shut that was interrupted by a new opening never
    // reports.
    place: () => {
      log.push('place');
      onGone = onRows = null;
    },
    refit: note('refit'),
    grow: note('grow'),
    stop: note('stop'),
    toPanel: () => {
      log.push('panel');
      onRows = null;
    },
    toRows: (done: () => void) => {
      log.push('rows');
      onRows = done;
    },
    shut: (done: () => void) => {
      log.push('shut');
      onGone = done;
    },
    finish() {
      // Both are cleared before either is called, so a move started from within a callback keeps
      // its own.
      const [gone, rows] = [onGone, onRows];
      onGone = onRows = null;
      gone?.();
      rows?.();
    },
  };
}

let moves: ReturnType<typeof fakeMoves>;
let menu: ReturnType<typeof createMenuLife>;
beforeEach(() => {
  vi.useFakeTimers();
  moves = fakeMoves();
  menu = createMenuLife(moves);
});
afterEach(() => vi.useRealTimers());

const isDrawn = () => menu.view.get().geometry !== null;

it('grows once, whether or not its layer says that it is laid out', () => {
  menu.open(AROUND, SHAPE);
  menu.laidOut();
  menu.laidOut();
  vi.advanceTimersByTime(500);
  menu.shut();
  moves.finish();
  menu.open(AROUND, SHAPE);
  vi.advanceTimersByTime(500);
  expect(moves.log).toEqual(['place', 'grow', 'shut', 'place', 'grow']);
});

// Being laid out does not start the growth at once. The shut comes in between and has to cancel
// it, or a `grow` would follow in the log.
it('does not grow again when it was shut before its first frame', () => {
  menu.open(AROUND, SHAPE);
  menu.laidOut();
  menu.shut();
  vi.advanceTimersByTime(500);
  expect(moves.log).toEqual(['place', 'shut']);
});

it('does what was chosen only once it is gone, and not at all when it is opened again', () => {
  const act = vi.fn();
  menu.open(AROUND, SHAPE);
  menu.shutThen(act);
  vi.advanceTimersByTime(1000);
  expect(act).not.toHaveBeenCalled();
  moves.finish();
  expect(isDrawn()).toBe(false);
  // The layer is given 32 milliseconds after the card is gone: at 31 the action must still wait.
  vi.advanceTimersByTime(31);
  expect(act).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(act).toHaveBeenCalledOnce();

  menu.open(AROUND, SHAPE);
  menu.shutThen(act);
  // Opening again drops both the waiting action and the end of the shut, so the count stays at one
  // and the menu stays drawn.
  menu.open(AROUND, SHAPE);
  moves.finish();
  vi.advanceTimersByTime(1000);
  expect(act).toHaveBeenCalledOnce();
  expect(isDrawn()).toBe(true);
});

it('leaves nothing behind however fast it is opened and shut', () => {
  // A small generator with a fixed seed: the same taps every time.
  let seed = 7;
  // The seed stays between 1 and 2147483646, so the result lies strictly between 0 and 1. The
  // products are small enough to be exact. The first is 7 × 16807 = 117649, which gives about
  // 0.00005, so the run begins by opening.
  const next = () => (seed = (seed * 16807) % 2147483647) / 2147483647;
  for (let tap = 0; tap < 400; tap += 1) {
    const dice = next();
    if (dice < 0.4) menu.open(AROUND, SHAPE);
    else if (dice < 0.7) menu.shut();
    else if (dice < 0.8) moves.finish();
    else if (dice < 0.9) menu.showPanel('model');
    else menu.backToRows();
    // Steps of up to 60 milliseconds let some taps come before a pending timer and others after
    // it.
    vi.advanceTimersByTime(next() * 60);
  }
  // If the menu is already shutting, this call is passed over and `finish` ends the shut under
  // way.
  menu.shut();
  moves.finish();
  expect(menu.view.get()).toMatchObject({ geometry: null, panel: null, panelUp: false });
});

// Going back lowers `panelUp` at once but keeps `panel` until the rows have arrived, so it can be
// drawn on its way out. Raising it in that time calls `toPanel`, which drops the rows' callback,
// and the second `finish` clears nothing.
it('keeps a panel that was raised again while the rows came back', () => {
  menu.open(AROUND, SHAPE);
  menu.showPanel('model');
  menu.backToRows();
  expect(menu.view.get()).toMatchObject({ panel: 'model', panelUp: false });
  moves.finish();
  expect(menu.view.get().panel).toBeNull();
  menu.showPanel('model');
  menu.backToRows();
  menu.showPanel('model');
  moves.finish();
  expect(menu.view.get()).toMatchObject({ panel: 'model', panelUp: true });
});
