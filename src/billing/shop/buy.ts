import { onePress } from '@/app-state/one-press';
import { agreesTo } from '@/controls/agrees-to';

import type { Signature } from './billing-signature';
import { AdvisedFailure, tell, type Question } from './dialogs';
import { attach, hasChanged, isConnectionLost, startCheckout, type Client, type Purchase } from './provider';
import { visitProviderPage } from './provider-page';
import { doubt, doubtOf, settle } from './unsure-purchases';
import { changeSince, changeWithin, checkAgainLater, LATEST_CHANGE_MS, type Change } from './watch-change';

/** "visited" when the rest was up to the provider's page, "declined" when nothing came of it. */
type BuyOutcome = 'visited' | 'declined' | 'bought';

interface Order {
  purchase: Purchase;
  /** Gives the billing record that the person sees now. */
  seen: () => unknown;
  /** Changes with this purchase. What else is new in the record says nothing of whether it was made. */
  signatureOf: Signature;
  /** Asked before the card on file is charged, as it is true by now, with what it costs. Null when there is nothing left to buy. */
  question: (total?: number) => Question | null;
  /** The titles of the failures. */
  notStarted: string;
  notMade: string;
  controlsColor: string;
}

const LOST = 'The connection was lost. Check your balance before you try again.';

const keyOf = ({ productId, options = [] }: Purchase) => JSON.stringify([productId, options]);

/**
 * Buys something, or changes the plan. Nobody pays twice for pressing twice: the same purchase from two screens is made
 * once, and a payment that the app has lost sight of is looked for before it is made again.
 */
export async function buy(client: Client, order: Order): Promise<BuyOutcome> {
  const key = keyOf(order.purchase);
  let isFirst = false;
  const purchase = onePress({ name: `buy ${key}` }, (isHere) => {
    isFirst = true;
    return make(client, key, order, isHere);
  });
  if (isFirst) return purchase;
  const outcome = await purchase.catch((): BuyOutcome => 'declined');
  return outcome === 'bought' ? 'declined' : outcome;
}

async function make(client: Client, key: string, order: Order, isHere: () => boolean): Promise<BuyOutcome> {
  const { purchase, seen, signatureOf, question, notStarted, notMade } = order;
  const last = await lastPayment(client, order);
  if (last === key) return 'bought';
  if (last !== null) {
    await tell('Your last payment went through', 'Check your balance before you add more.');
    return 'declined';
  }

  if (!question()) return 'declined';
  const checkout = await startCheckout(client, purchase, notStarted);
  if (!isHere()) return 'declined';
  if (checkout.next === 'page') return visit(client, checkout.url, key, order, notStarted);
  const asked = question(checkout.total);
  if (!asked || !(await agreesTo(asked.confirmLabel, asked.title, asked.message, { isDestructive: false }))) return 'declined';
  const askedNow = async () => {
    const now = question() && (await startCheckout(client, purchase, notStarted));
    return now?.next === 'confirm' ? question(now.total)?.message : undefined;
  };

  const before = signatureOf(seen());
  doubt(purchase.productId, key, before);
  let attached;
  try {
    attached = await attach(client, { ...purchase, read: { was: asked.message, now: askedNow } }, notMade);
  } catch (failure) {
    if (!isConnectionLost(failure)) {
      settle(purchase.productId);
      // The price has risen, or the person has bought on another device: they are asked anew.
      if (hasChanged(failure)) return make(client, key, order, isHere);
      throw failure;
    }
    doubt(purchase.productId, key, before);
    if ((await changeSince(client, before, signatureOf)) !== 'made') {
      void checkAgainLater(client, before, signatureOf);
      throw new AdvisedFailure(notMade, LOST);
    }
    attached = { next: 'done' } as const;
  }
  settle(purchase.productId);
  return attached.next === 'page' ? visit(client, attached.url, key, order, notMade) : 'bought';
}

/** What the person has paid already, without having seen that it went through; null when there is nothing like that. */
async function lastPayment(client: Client, { purchase, seen, signatureOf, notMade }: Order): Promise<string | null> {
  const last = doubtOf(purchase.productId);
  if (!last) return null;
  let change: Change = 'none';
  // Who has seen a change means to buy once more.
  if (signatureOf(seen()) === last.before) {
    change = await changeSince(client, last.before, signatureOf);
    // The phone's clock may have been set back since.
    const left = LATEST_CHANGE_MS - Math.max(0, Date.now() - last.at);
    if (change !== 'made' && left > 0) {
      const isRead = tell(
        'Checking your last payment',
        'It can take a few seconds to show up. Nothing is charged meanwhile.',
      );
      change = await changeWithin(client, left, last.before, signatureOf);
      await isRead;
    }
    if (change === 'unknown') throw new AdvisedFailure(notMade, LOST);
  }
  settle(purchase.productId);
  return change === 'made' ? last.purchase : null;
}

async function visit(client: Client, url: string, key: string, order: Order, title: string): Promise<BuyOutcome> {
  const { purchase, seen, signatureOf, controlsColor } = order;
  const before = signatureOf(seen());
  doubt(purchase.productId, key, before);
  try {
    const visited = await visitProviderPage(client, { url, before, signatureOf, closeOnChange: true, controlsColor });
    if (visited === 'unchanged') doubt(purchase.productId, key, before);
    else settle(purchase.productId);
    return 'visited';
  } catch (cause) {
    settle(purchase.productId);
    throw new Error(title, { cause });
  }
}
