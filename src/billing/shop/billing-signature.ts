import { record } from '@/foundation/readers';

/** What of a billing record is compared, in order to see a change. */
export type Signature = (billing: unknown) => string;

/** Changes whenever a purchase, a cancellation or a renewal has changed the record. */
export function billingSignature(billing: unknown): string {
  const fields = record(billing);
  if (!fields) return '';
  const plan = record(fields.plan);
  const marks = [
    fields.status,
    fields.isPaid,
    plan?.id,
    plan?.status,
    plan?.canceledAt,
    plan?.periodEnd,
    record(fields.extraUsage)?.included,
  ];
  return marks.map((mark) => String(mark ?? '')).join('|');
}

/** Changes with the plan, but not when the same plan enters its next period. */
export function planSignature(billing: unknown): string {
  const plan = record(record(billing)?.plan);
  return `${String(plan?.id ?? '')}|${String(plan?.canceledAt ?? '')}`;
}

/** Changes when extra usage is added. */
export const extraUsageSignature = (billing: unknown): string =>
  String(record(record(billing)?.extraUsage)?.included ?? '');
