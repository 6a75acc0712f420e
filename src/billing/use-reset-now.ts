import { resetTickMs } from './limit-words';
import { useNow } from './use-now';

/** The time, as often as the words about a limit's reset change with it. */
export const useResetNow = (resetsAt: number | null): number =>
  useNow((now) => resetTickMs(resetsAt, now), String(resetsAt ?? ''));
