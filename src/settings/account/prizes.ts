import type { ConvexReactClient } from 'convex/react';

import { onePress } from '@/app-state/one-press';
import type { Billing } from '@/billing/billing-record';
import { planRank, type PlanId } from '@/billing/plans/plan-ids';
import { ownWords } from '@/foundation/backend/errors';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { action, final, query } from '@/foundation/backend/reference';
import { list, record } from '@/foundation/readers';

type RedeemAnswer = { ok: true; name: string } | { ok: false; message: string };

export const prizesApi = {
  account: query('slots:account'),
  redeem: final(action<{ code: string }, RedeemAnswer>('slotCodes:redeem')),
  activate: final(action<{ prizeId: string }>('slotActions:activate')),
};

interface Kind {
  name: string;
  audience: 'all' | 'free' | 'paid';
  plan?: PlanId;
}

/** What a prize can be, by the backend's names. */
const KINDS: Readonly<Record<string, Kind>> = {
  messages: { name: '25 extra messages', audience: 'free' },
  image: { name: 'Image day pass', audience: 'free' },
  'brenn-week': { name: '7 days of Brenn', audience: 'all', plan: 'brenn' },
  'quask-week': { name: '7 days of Quask', audience: 'all', plan: 'quask' },
  'dorrin-week': { name: '7 days of Dorrin', audience: 'all', plan: 'dorrin' },
  'brenn-month': { name: '1 month of Brenn', audience: 'all', plan: 'brenn' },
  'quask-month': { name: '1 month of Quask', audience: 'all', plan: 'quask' },
  'dorrin-month': { name: '1 month of Dorrin', audience: 'all', plan: 'dorrin' },
  credits: { name: '$2 extra usage', audience: 'paid' },
  'velmar-month': { name: '1 month of Velmar', audience: 'all', plan: 'velmar' },
};

interface HeldPrize {
  id: string;
  kind: string;
  status: string;
  error: string | null;
}

export interface Prize extends Omit<HeldPrize, 'kind'> {
  name: string;
}

const nameOf = ({ kind }: HeldPrize): string => (Object.hasOwn(KINDS, kind) ? KINDS[kind]?.name : undefined) ?? 'a prize';

/** The prizes of an account, or null while they aren't known. */
export function readPrizes(account: unknown): HeldPrize[] | null {
  const fields = record(account);
  return fields && (list(fields.prizes) ?? []).flatMap((entry) => {
    const { _id: id, sku: kind, status, error } = record(entry) ?? {};
    if (typeof id !== 'string' || typeof kind !== 'string' || typeof status !== 'string') return [];
    return [{ id, kind, status, error: typeof error === 'string' && error ? error : null }];
  });
}

const COUNTS = new Set(['active', 'trialing', 'past_due']);

/** The highest plan that the person has, from wherever they have it. */
export const planForPrizes = ({ products }: Billing): string =>
  products
    .filter(({ id, isAddOn, status }) => !isAddOn && COUNTS.has(status) && planRank(id) >= 0)
    .reduce((best, { id }) => (planRank(id) > planRank(best) ? id : best), 'tolvi');

/** The prizes that are of use to someone with this plan and not in use yet. */
export const pendingPrizes = (held: readonly HeldPrize[], plan: string): Prize[] =>
  held.flatMap(({ kind, ...prize }) => {
    const known = Object.hasOwn(KINDS, kind) ? KINDS[kind] : undefined;
    if (!known || prize.status === 'active') return [];
    if (known.plan && planRank(known.plan) < planRank(plan)) return [];
    if (known.audience !== 'all' && (known.audience === 'free') !== (plan === 'tolvi')) return [];
    return [{ ...prize, name: known.name }];
  });

type Client = Pick<ConvexReactClient, 'action' | 'query' | 'watchQuery'>;

const prizesNow = async (client: Client) => readPrizes(await client.query(prizesApi.account, {}));

export async function redeemPerk(client: Client, code: string): Promise<RedeemAnswer> {
  const before = readPrizes(heldAnswer(client, prizesApi.account, {}));
  const look = async (): Promise<RedeemAnswer | undefined> => {
    const won = before && (await prizesNow(client))?.find(({ id }) => before.every((prize) => prize.id !== id));
    return won ? { ok: true, name: nameOf(won) } : undefined;
  };
  try {
    return await onePress({ name: `redeem ${code}`, look }, () => client.action(prizesApi.redeem, { code }));
  } catch (error) {
    console.warn("Couldn't redeem a code.", error);
    return { ok: false, message: ownWords(error, "Couldn't check that code. Try again.") };
  }
}

export async function activatePrize(client: Client, prizeId: string): Promise<void> {
  const look = async () =>
    (await prizesNow(client))?.some(({ id, status }) => id === prizeId && status === 'active') || undefined;
  await onePress<unknown>({ name: `activate ${prizeId}`, look }, () =>
    client.action(prizesApi.activate, { prizeId }),
  );
}
