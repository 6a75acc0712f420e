import { forgetOnSignOut } from '@/foundation/forget-user';

import type { Signature } from './billing-signature';
import { AdvisedFailure, ask, type Question } from './dialogs';
import { attach, isConnectionLost, startCheckout, type Client, type Purchase } from './provider';
import { visitProviderPage } from './provider-page';
import { changeSince, checkAgainLater } from './watch-change';

/** "visited" when the rest was up to the provider's page, "declined" when nothing came of it. */
export type BuyOutcome = 'visited' | 'declined' | 'bought';

interface Order {
  purchase: Purchase;
  /** Gives the billing record that the person sees now. */
  seen: () => unknown;
  /** Changes with this purchase. What else is new in the record says nothing of whether it was made. */
  signatureOf: Signature;
  /** Asked before the card on file is charged. */
  question: Question;
  /** The titles of the failures. */
  notStarted: string;
  notMade: string;
  controlsColor: string;
}

/** This may have been paid: the connection broke meanwhile, or the provider's page was open. No change has been seen yet. */
interface Doubt {
  purchase: string;
  before: string;
  checks: Promise<void>;
}

const LOST = 'The connection was lost. Check your balance before you try again.';

let doubt: Doubt | null = null;
/** What is being bought now, from whichever screen. */
const underWay = new Map<string, Promise<BuyOutcome>>();

forgetOnSignOut('purchases', () => {
  doubt = null;
  underWay.clear();
});

const keyOf = ({ productId, options = [] }: Purchase) => JSON.stringify([productId, options]);

/**
 * Buys something, or changes the plan. Nobody pays twice for pressing twice: the same wish from two screens is one, and
 * a payment of which the app lost sight is looked for before it is made again.
 */
export async function buy(client: Client, order: Order): Promise<BuyOutcome> {
  const key = keyOf(order.purchase);
  const same = underWay.get(key);
  if (same) {
    const outcome = await same.catch((): BuyOutcome => 'declined');
    return outcome === 'bought' ? 'declined' : outcome;
  }
  const purchase = make(client, key, order).finally(() => {
    if (underWay.get(key) === purchase) underWay.delete(key);
  });
  underWay.set(key, purchase);
  return purchase;
}

async function make(client: Client, key: string, order: Order): Promise<BuyOutcome> {
  const { purchase, seen, signatureOf, question, notStarted, notMade } = order;
  if (await wasMadeAfterAll(client, key, order)) return 'bought';

  const checkout = await startCheckout(client, purchase, notStarted);
  if (checkout.next === 'page') return visit(client, checkout.url, key, order, notStarted);
  if (!(await ask(question))) return 'declined';

  const known = signatureOf(seen());
  try {
    const attached = await attach(client, purchase, notMade);
    return attached.next === 'page' ? await visit(client, attached.url, key, order, notMade) : 'bought';
  } catch (failure) {
    if (!isConnectionLost(failure)) throw failure;
    if ((await changeSince(client, known, signatureOf)) === 'made') return 'bought';
    doubt = { purchase: key, before: known, checks: checkAgainLater(client, known, signatureOf) };
    throw new AdvisedFailure(notMade, LOST);
  }
}

/** Whether the person asks again for what they have paid already, without having seen that it went through. */
async function wasMadeAfterAll(client: Client, key: string, { seen, signatureOf, notMade }: Order): Promise<boolean> {
  if (doubt?.purchase !== key) return false;
  const { before, checks } = doubt;
  // Who has seen a change means to buy once more.
  if (signatureOf(seen()) === before) {
    await checks;
    const change = await changeSince(client, before, signatureOf);
    if (change === 'unknown') throw new AdvisedFailure(notMade, LOST);
    doubt = null;
    return change === 'made';
  }
  doubt = null;
  return false;
}

async function visit(client: Client, url: string, key: string, order: Order, title: string): Promise<BuyOutcome> {
  const { seen, signatureOf, controlsColor } = order;
  const before = signatureOf(seen());
  try {
    const isChanged = await visitProviderPage(client, {
      url,
      before,
      signatureOf,
      closeOnChange: true,
      controlsColor,
    });
    if (!isChanged) doubt = { purchase: key, before, checks: checkAgainLater(client, before, signatureOf) };
    return 'visited';
  } catch (cause) {
    throw new Error(title, { cause });
  }
}
