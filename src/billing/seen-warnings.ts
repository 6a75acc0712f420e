import { createJsonPref, personal } from '@/foundation/prefs';
import { compact, record, text } from '@/foundation/readers';

import type { Limits } from './billing-record';

type Warning = NonNullable<Limits['warning']>;

/** For each pot of usage the last warning that the person has seen. */
const seenWarnings = personal(createJsonPref<Partial<Record<string, string>>>('limits.warnings-seen', {}, (stored) => {
  const seen = record(stored);
  return seen && compact({ session: text(seen.session), weekly: text(seen.weekly) });
}));

const markOf = ({ threshold, resetsAt }: Warning) => `${threshold}@${resetsAt ?? 'none'}`;

export const warningSeen = (warning: Warning) => seenWarnings.get()[warning.pot] === markOf(warning);

export const markWarningSeen = (warning: Warning) =>
  seenWarnings.set({ ...seenWarnings.get(), [warning.pot]: markOf(warning) });
