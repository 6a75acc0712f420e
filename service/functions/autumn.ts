/*
 * Sells plans and extra usage the way a billing provider does. `checkout` tells what a purchase
 * would cost and `attach` makes it; without a card, both give the address of a page instead. Such
 * a page is stored as a visit, and `answer` carries out what was pressed on it after a delay.
 * Purchases from either way end in `make`, which notes the charge and changes the account.
 * Refusals come back as an `error` in the result, not as exceptions.
 */
import { v } from 'convex/values';

import { action, backstage, type MutationContext } from '../backend/functions';
import { table, type Reader } from '../backend/tables';
import { accountOf, addExtraUsage, cancelPlan, changeAccount, takePlan } from '../billing/account';
import { planNamed, PLANS, providerCents, rankOf } from '../billing/plans';

/** Plays the billing provider: https pages where it needs the person, charges on the card where it has one. */

const EXTRA = 'extra_usage';
/** So much later the backend hears what was done on a page. */
const TELLS_AFTER_MS = 2000;

/**
 * Checks at run time what the type `Purchase` below says; the two must be changed together.
 */
const purchase = {
  productId: v.string(),
  successUrl: v.string(),
  options: v.optional(v.array(v.object({ featureId: v.string(), quantity: v.number() }))),
};

type Purchase = { productId: string; successUrl: string; options?: { featureId: string; quantity: number }[] };

/** A page that was asked for. */
type Visit = { id: string; leadsTo: string; purchase: Purchase | null; isOver: boolean };

/**
 * A visit without a purchase is one to the billing portal, where pressing cancels the plan.
 */
const visits = table<Visit>('providerVisits');
/** What was charged, so that tests can count. */
const charges = table<{ id: string; productId: string; cents: number }>('providerCharges');
/**
 * Each row stands for one charge to be declined.
 */
const refusals = table<{ id: string }>('providerRefusals');

/**
 * Either `data` or `error` is null, here and in `refusal`.
 */
const data = (fields: object) => ({ data: fields, error: null });
const refusal = (message: string) => ({ data: null, error: { message, code: 'refused' } });

/**
 * Gives the message to refuse with, or null if the purchase may go ahead.
 */
function problemOf(db: Reader, account: string, { productId, options = [] }: Purchase): string | null {
  if (productId === EXTRA) {
    const quantity = options.find(({ featureId }) => featureId === EXTRA)?.quantity ?? 0;
    // A missing quantity counts as 0 and fails. 5 and 500 pass; 4, 501 and 7.5 do not.
    return Number.isInteger(quantity) && quantity >= 5 && quantity <= 500 ? null : 'Extra usage comes in whole dollars from 5 to 500.';
  }
  // `tolvi` is what an account without a plan has, so it can't be bought.
  if (productId === 'tolvi' || !planNamed(productId)) return `There is no product ${productId}.`;
  const { plan } = accountOf(db, account);
  // The current plan may be taken again once it is canceled or another plan is due to follow it.
  return plan?.id === productId && plan.canceledAt === null && accountOf(db, account).nextPlanId === null ? 'This is the current plan.' : null;
}

/** In whole cents. What a plan costs less for the rest of a month is left out. */
const centsOf = ({ productId, options = [] }: Purchase) => {
  // Extra usage is no plan, and its quantity is in dollars: 20 gives 2000 cents.
  const plan = planNamed(productId);
  return plan ? providerCents(plan) : 100 * (options[0]?.quantity ?? 0);
};

/** Whether the card is charged at once. */
function costsNow(db: Reader, account: string, productId: string): boolean {
  const { plan } = accountOf(db, account);
  // Extra usage, a first plan and a higher plan are charged now. A lower plan is not, nor is
  // taking the same one again.
  return productId === EXTRA || !plan || rankOf(productId) > rankOf(plan.id);
}

function make({ db, account }: Pick<MutationContext, 'db' | 'account'>, wanted: Purchase) {
  // Must come before `takePlan`: `costsNow` compares with the plan that the account has so far.
  if (costsNow(db, account, wanted.productId)) db.add(charges, { productId: wanted.productId, cents: centsOf(wanted) });
  if (wanted.productId === EXTRA) addExtraUsage(db, account, wanted.options?.[0]?.quantity ?? 0);
  else takePlan(db, account, wanted.productId);
}

/**
 * The row's id is part of the address, and `page` and `answer` find the visit by it.
 */
function pageFor({ db, account, origin }: MutationContext, leadsTo: string, wanted: Purchase | null): string {
  const { id } = db.add(visits, { leadsTo, purchase: wanted, isOver: false });
  return `${origin}/provider/${account}/${id}`;
}

/**
 * Uses up one planned refusal, so two calls of `declineNext` decline two purchases.
 */
function refuses({ db }: MutationContext): boolean {
  const planned = db.find(refusals)[0];
  if (planned) db.remove(refusals, planned.id);
  return planned !== undefined;
}

/**
 * Charges nothing and leaves the plan alone. The total is in dollars, so 2000 cents become 20.
 */
export const checkout = action(purchase, ({ transact }, wanted) =>
  transact((ctx) => {
    const problem = problemOf(ctx.db, ctx.account, wanted);
    if (problem) return refusal(problem);
    return data(accountOf(ctx.db, ctx.account).hasCard ? { total: centsOf(wanted) / 100 } : { url: pageFor(ctx, wanted.successUrl, wanted) });
  }),
);

export const attach = action(purchase, ({ transact }, wanted) =>
  transact((ctx) => {
    const problem = problemOf(ctx.db, ctx.account, wanted);
    if (problem) return refusal(problem);
    // Asked after `problemOf`, so that a purchase which is impossible anyway doesn't use up a
    // planned refusal.
    if (refuses(ctx)) return refusal('The card was declined.');
    // The purchase is not made yet; it waits in the visit until the page is answered.
    if (!accountOf(ctx.db, ctx.account).hasCard) return data({ checkout_url: pageFor(ctx, wanted.successUrl, wanted) });
    make(ctx, wanted);
    return data({ success: true });
  }),
);

export const cancel = action({ productId: v.string() }, ({ transact }, { productId }) =>
  transact(({ db, account }) => {
    // An account without a plan ends here too, whatever product is named.
    if (accountOf(db, account).plan?.id !== productId) return refusal('There is no such subscription.');
    cancelPlan(db, account);
    return data({ success: true });
  }),
);

export const billingPortal = action({ returnUrl: v.string() }, ({ transact }, { returnUrl }) => transact((ctx) => data({ url: pageFor(ctx, returnUrl, null) })));

/**
 * The order of the checks matters. With a canceled plan, that plan is `renew`, `tolvi` is
 * `scheduled`, and the rest are upgrades or downgrades by rank. Without a plan, `tolvi` is
 * `active` and the others are `new`.
 */
function scenarioOf(db: Reader, account: string, id: string): string {
  const { plan, nextPlanId } = accountOf(db, account);
  if (id === (plan?.id ?? 'tolvi')) return plan?.canceledAt ? 'renew' : 'active';
  if (id === nextPlanId || (id === 'tolvi' && plan?.canceledAt)) return 'scheduled';
  if (!plan) return 'new';
  return rankOf(id) < rankOf(plan.id) ? 'downgrade' : 'upgrade';
}

export const listProducts = action({}, ({ transact }) =>
  transact(({ db, account }) =>
    data({
      list: PLANS.map((plan) => ({
        id: plan.id,
        scenario: scenarioOf(db, account, plan.id),
        items: [{ type: 'feature' }, { type: 'price', price: providerCents(plan) / 100, interval: 'month' }],
      })),
    }),
  ),
);

/** Has the provider decline the next charge. */
export const declineNext = backstage({}, ({ db }) => db.add(refusals, {}));

export const charged = backstage({}, ({ db }) => db.find(charges).map(({ productId, cents }) => ({ productId, cents })));

/** What a page of the provider shows. */
export const page = backstage({ id: v.string() }, ({ db, account }, { id }) => {
  const visit = db.get(visits, id);
  if (!visit) throw new Error('There is no such page.');
  const { plan } = accountOf(db, account);
  const wanted = visit.purchase && { name: planNamed(visit.purchase.productId)?.name ?? 'Extra usage', cents: centsOf(visit.purchase) };
  return { isOver: visit.isOver, purchase: wanted, subscription: plan && { name: planNamed(plan.id)?.name ?? plan.id, isEnding: plan.canceledAt !== null } };
});

/** Takes what was pressed on a page, once, and gives the address that it leads to. */
export const answer = backstage({ id: v.string(), does: v.boolean() }, ({ db, account, after }, { id, does }) => {
  const visit = db.get(visits, id);
  if (!visit) throw new Error('There is no such page.');
  // A second press, or leaving without doing anything, changes nothing on the account.
  if (does && !visit.isOver) {
    // Runs later with a context of its own, so it must use `ctx.db` and not the `db` of this call.
    after(TELLS_AFTER_MS, (ctx) => {
      if (!visit.purchase) return cancelPlan(ctx.db, account);
      // The person has given a card on the page, so from now on `attach` charges without one.
      changeAccount(ctx.db, account, { hasCard: true });
      make(ctx, visit.purchase);
    });
  }
  // Marked now and not after the delay, or a second press within those two seconds would buy
  // twice.
  db.change(visits, id, { isOver: true });
  return visit.leadsTo;
});
