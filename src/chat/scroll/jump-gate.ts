import { END_SLOP } from './geometry';

/** The button shows only when the end is further away than this. */
export const JUMP_DISTANCE = 240;
/** In milliseconds: how long a press keeps the button hidden while the view glides, at most. */
export const JUMP_GLIDE_MS = 1500;
/** The button shows only after it has been wanted this long, so that it never flashes. */
export const JUMP_SHOW_DELAY_MS = 150;

/** Whether a press of the jump button still carries the view to the end, `short` points away. */
export const pressGliding = (pressedAt: number | null, short: number, now: number) =>
  pressedAt !== null && short > END_SLOP && now - pressedAt < JUMP_GLIDE_MS;

/** Whether the jump button is wanted. `held` says that something keeps the view at the end. */
export const jumpShows = (held: boolean, short: number, pressedAt: number | null, now: number) =>
  !held && !pressGliding(pressedAt, short, now) && short > JUMP_DISTANCE;

interface Timers {
  set(run: () => void, delay: number): unknown;
  clear(timer: unknown): void;
}

const wallClock: Timers = {
  set: (run, delay) => setTimeout(run, delay),
  clear: (timer) => clearTimeout(timer as ReturnType<typeof setTimeout>),
};

/** Shows the jump button a moment after it is wanted, and hides it at once. */
export function createJumpGate(onChange: (shown: boolean) => void, delay = JUMP_SHOW_DELAY_MS, timers = wallClock) {
  let shown = false;
  let pending: unknown = null;

  const dispose = () => {
    if (pending !== null) timers.clear(pending);
    pending = null;
  };

  return {
    want(wanted: boolean) {
      if (!wanted) {
        dispose();
        if (!shown) return;
        shown = false;
        onChange(false);
      } else if (!shown && pending === null) {
        pending = timers.set(() => {
          pending = null;
          shown = true;
          onChange(true);
        }, delay);
      }
    },
    shown: () => shown,
    dispose,
  };
}
