import type { Host } from '../native/types';

type Timers = Pick<Host, 'setTimeout' | 'setInterval' | 'clearTimer' | 'queueMicrotask'> & { stopTimers(): void };

/** The phone's timers. What their work throws is reported, and none outlives the phone. */
export function createTimers(report: (error: unknown) => void): Timers {
  const timers = new Map<number, NodeJS.Timeout>();
  let lastId = 0;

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
        timers.delete(id);
        safely(() => run(...args));
      };
      timers.set(id, setTimeout(ring, ms));
      return id;
    },
    setInterval(run, ms = 0) {
      const id = ++lastId;
      timers.set(id, setInterval(() => safely(run), ms));
      return id;
    },
    clearTimer,
    queueMicrotask: (run) => queueMicrotask(() => safely(run)),
    stopTimers: () => [...timers.keys()].forEach(clearTimer),
  };
}
