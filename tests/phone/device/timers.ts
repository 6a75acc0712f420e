import type { Host } from '../native/types';

type Timers = Pick<Host, 'setTimeout' | 'setInterval' | 'clearTimer' | 'queueMicrotask'> & {
  stopTimers(): void;
  /** The app stands still until they are resumed. */
  holdTimers(): void;
  resumeTimers(): void;
};

/** The phone's timers. What their work throws is reported, and none outlives the phone. */
export function createTimers(report: (error: unknown) => void): Timers {
  const timers = new Map<number, NodeJS.Timeout>();
  let lastId = 0;
  /** What was due while the app stood still. */
  let held: (() => void)[] | null = null;

  function safely(run: () => void) {
    try {
      run();
    } catch (error) {
      report(error);
    }
  }

  function clearTimer(id: number) {
    clearTimeout(timers.get(id));
    timers.delete(id);
  }

  return {
    setTimeout(run, ms = 0, ...args) {
      const id = ++lastId;
      const ring = () => {
        if (held) return void held.push(() => timers.has(id) && ring());
        timers.delete(id);
        safely(() => run(...args));
      };
      timers.set(id, setTimeout(ring, ms));
      return id;
    },
    setInterval(run, ms = 0) {
      const id = ++lastId;
      timers.set(id, setInterval(() => held || safely(run), ms));
      return id;
    },
    clearTimer,
    queueMicrotask: (run) => queueMicrotask(() => safely(run)),
    holdTimers: () => void (held ??= []),
    resumeTimers() {
      const due = held ?? [];
      held = null;
      due.forEach((ring) => ring());
    },
    stopTimers: () => [...timers.keys()].forEach(clearTimer),
  };
}
