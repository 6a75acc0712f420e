import type { ConvexReactClient } from 'convex/react';
import type { FunctionReference } from 'convex/server';

import { describeConvexError } from '@/foundation/backend/errors';
import { inTime } from '@/foundation/backend/in-time';
import { action } from '@/foundation/backend/reference';
import { whenConnected } from '@/foundation/backend/when-connected';
import { webOrigin } from '@/foundation/build-settings';
import { number, record, text } from '@/foundation/readers';
import { isSecurePage } from '@/foundation/secure-page';

import { SCENARIOS, type PlanProduct } from '../plans/offers';
import { AdvisedFailure } from './dialogs';

/** The billing provider, as the backend reaches it. Card details are its own: the app never sees them. */

export type Client = Pick<ConvexReactClient, 'action' | 'connectionState' | 'subscribeToConnectionState'>;

export interface Purchase {
  /** A plan's id, or that of something else on sale. */
  productId: string;
  /** Where the provider's page leads when it is done. */
  successUrl: string;
  options?: { featureId: string; quantity: number }[];
}

const autumn = {
  checkout: action<Purchase>('autumn:checkout'),
  attach: action<Purchase>('autumn:attach'),
  cancel: action<{ productId: string }>('autumn:cancel'),
  billingPortal: action<{ returnUrl: string }>('autumn:billingPortal'),
  listProducts: action('autumn:listProducts'),
};

/** Every failure has `title` for a message, and the reason for its cause. */
async function step<A extends FunctionReference<'action'>>(
  client: Client,
  reference: A,
  args: A['_args'],
  title: string,
): Promise<Record<string, unknown>> {
  const answer = await client.action(reference, args).catch((cause: unknown) => {
    throw new Error(title, { cause });
  });
  const fields = record(answer);
  const data = record(fields?.data);
  if (!data || fields?.error) throw new Error(title, { cause: fields?.error });
  return data;
}

/**
 * The same for what the person waits for. The client would keep it until there is a connection, and charge a card hours
 * after the press.
 */
async function stepNow<A extends FunctionReference<'action'>>(
  client: Client,
  reference: A,
  args: A['_args'],
  title: string,
): Promise<Record<string, unknown>> {
  await inTime(whenConnected(client)).catch((cause: unknown) => {
    throw new AdvisedFailure(title, describeConvexError(cause));
  });
  return step(client, reference, args, title);
}

/** The client gives up an action that was under way when the connection broke. It may have been done all the same. */
export const isConnectionLost = (failure: unknown): boolean =>
  failure instanceof Error &&
  failure.cause instanceof Error &&
  /connection lost while action was in flight/i.test(failure.cause.message);

const pageOf = (url: unknown): string | null => (typeof url === 'string' && isSecurePage(url) ? url : null);

type Next<Otherwise> = { next: 'page'; url: string } | { next: Otherwise };

/** Begins a purchase: on a page of the provider, or with the card on file once the person has confirmed. */
export async function startCheckout(client: Client, purchase: Purchase, title: string): Promise<Next<'confirm'>> {
  const url = pageOf((await stepNow(client, autumn.checkout, purchase, title)).url);
  return url ? { next: 'page', url } : { next: 'confirm' };
}

/** Charges the card on file, unless the provider needs the person on a page for that. */
export async function attach(client: Client, purchase: Purchase, title: string): Promise<Next<'done'>> {
  const url = pageOf((await stepNow(client, autumn.attach, purchase, title)).checkout_url);
  return url ? { next: 'page', url } : { next: 'done' };
}

export async function cancelProduct(client: Client, productId: string, title: string): Promise<void> {
  await stepNow(client, autumn.cancel, { productId }, title);
}

/** The page on which the person manages cards and invoices. */
export async function portalUrl(client: Client, returnUrl: string, title: string): Promise<string> {
  const url = pageOf((await stepNow(client, autumn.billingPortal, { returnUrl }, title)).url);
  if (!url) throw new Error(title);
  return url;
}

export async function listProducts(client: Client, title: string): Promise<PlanProduct[]> {
  const { list } = await step(client, autumn.listProducts, {}, title);
  if (!Array.isArray(list)) throw new Error(title);
  return list.flatMap(toProduct);
}

function toProduct(entry: unknown): PlanProduct[] {
  const fields = record(entry);
  if (!fields || typeof fields.id !== 'string') return [];
  const scenario = SCENARIOS.find((known) => known === fields.scenario) ?? null;
  const items = Array.isArray(fields.items) ? fields.items.map(record) : [];
  const monthly = items.find(
    (item) => item?.type === 'price' && number(item.price) !== undefined && (text(item.interval) ?? 'month') === 'month',
  );
  return [{ id: fields.id, scenario, monthlyPrice: number(monthly?.price) ?? null }];
}

export const billingReturnUrl = (page: 'billing' | 'extra-usage'): string =>
  `${webOrigin}/settings/${page}?billing=updated`;
