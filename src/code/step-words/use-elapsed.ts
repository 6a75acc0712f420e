import { useVisibleClock } from '@/controls/visible-clock';

/** The milliseconds since a start, counted up second by second while it runs and can be seen. */
export function useElapsed(startedAt: number | undefined, running: boolean): number | undefined {
  const now = useVisibleClock('second', running && startedAt !== undefined);
  return startedAt === undefined ? undefined : Math.max(0, now - startedAt);
}
