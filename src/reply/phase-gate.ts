import type { Phase } from '@/message/phases';

/**
 * Lets the phases of a reply through as its text gets to them. One that was let through stays, also when text turns up
 * before it.
 */
export function createPhaseGate() {
  let given: { phases: readonly Phase[]; count: number; shown: readonly Phase[] } = { phases: [], count: 0, shown: [] };

  return (phases: readonly Phase[], textLength: number, caughtUp: boolean): readonly Phase[] => {
    const waiting = caughtUp ? -1 : phases.findIndex(({ contentOffset = 0 }) => contentOffset > textLength);
    const free = waiting < 0 ? phases.length : waiting;
    const count = Math.min(Math.max(free, given.count), phases.length);
    if (phases !== given.phases || count !== given.count) {
      given = { phases, count, shown: count === phases.length ? phases : phases.slice(0, count) };
    }
    return given.shown;
  };
}
