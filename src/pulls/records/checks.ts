/*
 * Reads the checks on a pull request and sums them up in one word. `checksOf` gives the list that
 * `checksStanding` takes, with every status already one of the known ones.
 */
import { compact, text } from '@/foundation/readers';
import { marked } from '@/message/readers/tolerant';

import { fieldsOf, readEach, webLink } from './wire';

const STATUSES = ['pending', 'action-required', 'success', 'failure', 'skipped', 'neutral', 'cancelled'] as const;
export type CheckStatus = (typeof STATUSES)[number];

/** What the host's machines say about the newest commit. */
export interface Check {
  name: string;
  status: CheckStatus;
  description?: string;
  url?: string;
  required?: true;
}

export const checksOf = (value: unknown): Check[] => readEach(value, checkOf);

function checkOf(value: unknown): Check | null {
  const fields = fieldsOf(value);
  const name = text(fields?.name);
  // Placeholders are dropped here, so they don't count in the standing either.
  if (!fields || !name || fields.placeholder === true) return null;
  // A status that isn't known becomes 'neutral', which doesn't hold the standing back from
  // 'passing'.
  return compact({
    name,
    status: STATUSES.find((known) => known === fields.status) ?? 'neutral',
    description: text(fields.description),
    url: webLink(fields.url),
    required: marked(fields.required),
  });
}

/** How all checks stand together; null when there are none. */
export function checksStanding(checks: readonly Check[]): 'failing' | 'pending' | 'passing' | null {
  const has = (...statuses: CheckStatus[]) => checks.some(({ status }) => statuses.includes(status));
  // Must come before the last line, which would call an empty list 'passing'.
  if (checks.length === 0) return null;
  // Failure outweighs waiting: 'success', 'pending' and 'cancelled' together are 'failing'.
  // Skipped and neutral checks alone are 'passing'.
  if (has('failure', 'cancelled')) return 'failing';
  return has('pending', 'action-required') ? 'pending' : 'passing';
}
