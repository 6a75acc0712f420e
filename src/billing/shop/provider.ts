import type { ConvexReactClient } from 'convex/react';
import type { FunctionReference } from 'convex/server';

import { describeConvexError, isCutOff } from '@/foundation/backend/errors';
import { LostLine } from '@/foundation/backend/line';
import { ChangedSinceRead, type Read } from '@/foundation/backend/read';
import { action, asRead, final } from '@/foundation/backend/reference';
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
  attach: asRead(action<Purchase>('autumn:attach')),
  cancel: final(action<{ productId: string }>('autumn:cancel')),
  billingPortal: action<{ returnUrl: string }>('autumn:billingPortal'),
  listProducts: action('autumn:listProducts'),
};

const DECLINED = /\bdeclined\b|insufficient funds|card has expired/i;

/** Every failure has `title` for a message, and the reason for its cause. */
async function step<A extends FunctionReference<'action'>>(
  client: Client,
  reference: A,
  args: A['_args'],
  title: string,
): Promise<Record<string, unknown>> {
  const answer = await client.action(reference, args).catch((cause: unknown) => {
    const isOffline = cause instanceof LostLine && !cause.isSent;
    throw isOffline ? new AdvisedFailure(title, describeConvexError(cause)) : new Error(title, { cause });
  });
  const fields = record(answer);
  const data = record(fields?.data);
  if (DECLINED.test(text(record(fields?.error)?.message) ?? '')) throw new AdvisedFailure(title, 'Your card was declined. Check it with “Manage billing”, or use another one.');
  if (!data || fields?.error) throw new Error(title, { cause: fields?.error });
  return data;
}

/** The connection broke on the way. It may have been done all the same. */
export const isConnectionLost = (failure: unknown): boolean => failure instanceof Error && isCutOff(failure.cause);

/** The person has agreed to something else, and was charged nothing. */
export const hasChanged = (failure: unknown): boolean => failure instanceof Error && failure.cause instanceof ChangedSinceRead;

const pageOf = (url: unknown): string | null => (typeof url === 'string' && isSecurePage(url) ? url : null);

type Next<Otherwise> = { next: 'page'; url: string } | Otherwise;

/**
 * Begins a purchase: on a page of the provider, or with the card on file once the person has confirmed what it costs by now, in
 * US dollars.
 */
export async function startCheckout(client: Client, purchase: Purchase, title: string): Promise<Next<{ next: 'confirm'; total?: number }>> {
  const { url, total } = await step(client, autumn.checkout, purchase, title);
  const page = pageOf(url);
  return page ? { next: 'page', url: page } : { next: 'confirm', total: number(total) };
}

/** Charges the card on file, unless the provider needs the person on a page for that. */
export async function attach(client: Client, purchase: Purchase & { read: Read }, title: string): Promise<Next<{ next: 'done' }>> {
  const url = pageOf((await step(client, autumn.attach, purchase, title)).checkout_url);
  return url ? { next: 'page', url } : { next: 'done' };
}

export async function cancelProduct(client: Client, productId: string, title: string): Promise<void> {
  await step(client, autumn.cancel, { productId }, title);
}

/** The page on which the person manages cards and invoices. */
export async function portalUrl(client: Client, returnUrl: string, title: string): Promise<string> {
  const url = pageOf((await step(client, autumn.billingPortal, { returnUrl }, title)).url);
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
