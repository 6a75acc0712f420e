import { createJsonPref, personal } from '@/foundation/prefs';
import { number, record, text } from '@/foundation/readers';

/** This may have been paid: the card was to be charged, or the provider's page was open, and no change has been seen yet. */
interface Doubt {
  /** What was bought, with its amount. */
  purchase: string;
  /** The signature of the billing record from before. */
  before: string;
  /** When the payment may have been under way last. */
  at: number;
}

/** By product. The device remembers them: phones close apps in the middle of a payment. */
const doubts = personal(
  createJsonPref<Partial<Record<string, Doubt>>>('billing.unsure-purchases', {}, (stored) => {
    const known = Object.entries(record(stored) ?? {}).flatMap(([product, value]) => {
      const fields = record(value);
      const at = number(fields?.at);
      const before = text(fields?.before);
      const purchase = text(fields?.purchase);
      return before !== undefined && purchase && at !== undefined ? [[product, { purchase, before, at }]] : [];
    });
    return Object.fromEntries(known) as Record<string, Doubt>;
  }),
);

export const doubtOf = (product: string): Doubt | undefined => doubts.get()[product];

export const doubt = (product: string, purchase: string, before: string): void =>
  doubts.set({ ...doubts.get(), [product]: { purchase, before, at: Date.now() } });

export function settle(product: string): void {
  const { [product]: settled, ...others } = doubts.get();
  if (settled) doubts.set(others);
}
