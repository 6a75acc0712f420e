import { inTime } from '@/foundation/backend/in-time';

import { refreshBilling, refreshBillingAnew } from '../billing-refresh';
import { billingSignature, type Signature } from './billing-signature';
import type { Client } from './provider';

const POLL_MS = 4000;
const LONGEST_POLL_MS = 600_000;
/** The provider may tell the backend a little later than the person comes back. */
const CHECK_AGAIN_AFTER_MS = [4000, 12_000];
/** After that nothing comes any more. */
export const LATEST_CHANGE_MS = 16_000;

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

export type Change = 'made' | 'none' | 'unknown';

const compared = (answer: Promise<unknown>, before: string, signatureOf: Signature) =>
  inTime(answer).then(
    (billing): Change => (!billing ? 'unknown' : signatureOf(billing) === before ? 'none' : 'made'),
    (): Change => 'unknown',
  );

/** Whether the record has another signature by now. */
export const changeSince = (
  client: Client,
  before: string,
  signatureOf: Signature = billingSignature,
): Promise<Change> => compared(refreshBillingAnew(client), before, signatureOf);

/** Looks out for the change as long as the provider's page is open. */
export function pollForChange(
  client: Client,
  before: string,
  signatureOf: Signature,
  onChange: () => void,
): () => void {
  const openedAt = Date.now();
  let isOver = false;
  let timer = setTimeout(check, POLL_MS);
  async function check() {
    const change = await compared(refreshBilling(client), before, signatureOf);
    if (isOver) return;
    if (change === 'made') onChange();
    else if (Date.now() - openedAt < LONGEST_POLL_MS) timer = setTimeout(check, POLL_MS);
  }
  return () => {
    isOver = true;
    clearTimeout(timer);
  };
}

/** Checks a few times more, so that every screen learns of what comes late. */
export async function checkAgainLater(client: Client, before: string, signatureOf: Signature): Promise<void> {
  for (const ms of CHECK_AGAIN_AFTER_MS) {
    await wait(ms);
    if ((await changeSince(client, before, signatureOf)) === 'made') return;
  }
}

/** Looks for the change for so many milliseconds. */
export async function changeWithin(client: Client, ms: number, before: string, signatureOf: Signature): Promise<Change> {
  const end = performance.now() + ms;
  for (;;) {
    const change = await changeSince(client, before, signatureOf);
    const left = end - performance.now();
    if (change === 'made' || left <= 0) return change;
    await wait(Math.min(left, POLL_MS));
  }
}

/** Has every screen show what was just bought. */
export const catchUp = (client: Client): Promise<unknown> => inTime(refreshBillingAnew(client)).catch(() => {});
