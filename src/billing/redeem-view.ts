import { describeConvexError } from '@/foundation/backend/errors';
import { writtenDate } from '@/foundation/written-date';

import { formatUsd } from './money';

/** What a code gives, as far as the backend knows it. */
export interface GrantPreview {
  status: 'ok' | 'not_found' | 'disabled' | 'expired' | 'used_up' | (string & {});
  code: string;
  /** One line that says what it gives. */
  summary: string;
  redeemedByYou: boolean;
}

export interface GrantResult {
  /** "already" when the person had it before. */
  status: 'granted' | 'already';
  /** Anything but extra usage is a plan. */
  kind: 'extra_usage' | (string & {});
  planName: string | null;
  /** When the plan ends; null for never. */
  until: number | null;
  /** In US dollars. */
  extraUsageAmount: number;
}

export type RedeemPhase =
  { kind: 'idle' } | { kind: 'redeeming' } | { kind: 'done'; result: GrantResult } | { kind: 'failed'; error: unknown };

export type RedeemView =
  | { kind: 'checking'; code: string }
  | { kind: 'offer'; code: string; summary: string; busy: boolean }
  | { kind: 'failed'; code: string; summary: string; detail: string }
  | { kind: 'done' | 'unavailable'; title: string; detail: string | null };

const NOT_FOUND: RedeemView = {
  kind: 'unavailable',
  title: 'Code not found',
  detail: 'Check the link and try again.',
};

const WHY_NOT = new Map([
  ['disabled', 'This code has been switched off.'],
  ['expired', 'This code has expired.'],
  ['used_up', 'This code has been used as many times as it can be.'],
]);

/** What the sheet shows. There is no preview until the backend has answered, and an Error when it couldn't. */
export function redeemView(
  code: string,
  preview: GrantPreview | Error | undefined,
  phase: RedeemPhase,
  openedAt: number,
): RedeemView {
  if (phase.kind === 'done')
    return { kind: 'done', title: redeemedTitle(phase.result, openedAt), detail: addedUsage(phase.result) };
  if (!code) return NOT_FOUND;
  if (!preview) return { kind: 'checking', code };
  if (preview instanceof Error)
    return { kind: 'unavailable', title: 'Couldn’t check this code', detail: describeConvexError(preview) };
  if (preview.status === 'not_found') return NOT_FOUND;

  const offer = { code: preview.code, summary: preview.summary };
  // A code that is used up by this very redeeming stays an offer until the answer is there.
  if (phase.kind === 'redeeming') return { kind: 'offer', ...offer, busy: true };
  if (preview.redeemedByYou) return { kind: 'done', title: 'You already have this', detail: null };
  if (preview.status !== 'ok')
    return { kind: 'unavailable', title: 'Can’t redeem this code', detail: WHY_NOT.get(preview.status) ?? null };
  if (phase.kind === 'failed') return { kind: 'failed', ...offer, detail: describeConvexError(phase.error) };
  return { kind: 'offer', ...offer, busy: false };
}

const addedUsage = ({ status, kind, extraUsageAmount }: GrantResult) =>
  status === 'granted' && kind === 'extra_usage' && extraUsageAmount !== 0
    ? `${formatUsd(extraUsageAmount)} of extra usage is on your account.`
    : null;

export function redeemedTitle({ status, kind, planName, until }: GrantResult, openedAt: number): string {
  if (status === 'already') return 'You already have this';
  if (kind === 'extra_usage') return 'Extra usage added';
  const plan = planName || 'Your plan';
  if (until === null) return `${plan} is yours forever`;
  const end = new Date(until);
  const isThisYear = end.getFullYear() === new Date(openedAt).getFullYear();
  const day = writtenDate(end, {
    month: 'short',
    day: 'numeric',
    ...(!isThisYear && { year: 'numeric' }),
  });
  return `${plan} is yours until ${day}`;
}
