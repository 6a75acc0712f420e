/*
 * Turns checks into ring arcs, measured as shares of one turn, and into a summary such as “1
 * failed, 1 passed”. Statuses keep the order in which they first appear. An empty list gives no
 * arcs and an empty summary.
 */
import type { Check, CheckStatus } from '../records/checks';

/** A stretch of the ring, in turns from its top. */
export interface RingArc {
  status: CheckStatus;
  start: number;
  length: number;
}

const SUMMARY_WORDS: Record<CheckStatus, string> = {
  success: 'passed',
  failure: 'failed',
  cancelled: 'cancelled',
  pending: 'pending',
  'action-required': 'requiring action',
  skipped: 'skipped',
  neutral: 'neutral',
};

/** With more checks there is one arc for each status. */
const MOST_ARCS = 12;
/**
 * The space between arcs is at most this, in turns, but never more than GAP_SHARE of the arc's own
 * share. One check of 12 has a share of 0.083, so its gap is 0.015 and not 0.021.
 */
const GAP = 0.021;
const GAP_SHARE = 0.18;

export function checkSegments(checks: readonly Check[]): { arcs: RingArc[]; summary: string } {
  const counts = new Map<CheckStatus, number>();
  for (const { status } of checks) counts.set(status, (counts.get(status) ?? 0) + 1);
  const groups = [...counts];

  const segments: (readonly [CheckStatus, number])[] =
    checks.length > MOST_ARCS ? groups : checks.map(({ status }) => [status, 1]);
  let before = 0;
  const arcs = segments.map(([status, weight]) => {
    const share = weight / checks.length;
    // A lone arc closes the ring. Otherwise half the gap goes on either side of the arc.
    const gap = segments.length === 1 ? 0 : Math.min(GAP, share * GAP_SHARE);
    const start = before / checks.length + gap / 2;
    before += weight;
    return { status, start, length: share - gap };
  });
  return { arcs, summary: groups.map(([status, count]) => `${count} ${SUMMARY_WORDS[status]}`).join(', ') };
}
