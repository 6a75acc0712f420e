import { record } from '@/foundation/readers';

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
