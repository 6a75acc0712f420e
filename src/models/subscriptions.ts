import { action, asRead, mutation, query } from '@/foundation/backend/reference';
import { createPref, personal } from '@/foundation/prefs';
import { compact, list, record, text } from '@/foundation/readers';

import type { ModelEntry } from './catalog';
import { NO_THINKING } from './levels';

/** Models that a person uses through a subscription of their own elsewhere. */

type OfProvider = { provider: string };

export const subscriptionsApi = {
  list: query('subscriptions:list'),
  startLogin: action<OfProvider>('subscriptions:startLogin'),
  submitLoginCode: mutation<OfProvider & { code: string }>('subscriptions:submitLoginCode'),
  connectKey: asRead(action<OfProvider & { key: string }>('subscriptions:connectKey')),
  cancelLogin: mutation<OfProvider>('subscriptions:cancelLogin'),
  disconnect: asRead(mutation<OfProvider>('subscriptions:disconnect')),
  refresh: action<OfProvider>('subscriptions:refresh'),
};

/** A record of the backend, whole: the settings read more of it. */
export interface Subscription {
  provider: string;
  name: string;
  tool: string;
  maker: string;
  /** Its models can be used in the state "ready". */
  state: string;
  models: readonly unknown[];
  plan?: unknown;
  [field: string]: unknown;
}

export interface SubscriptionGroup {
  id: string;
  name: string;
  plan?: string;
  models: readonly ModelEntry[];
}

const NO_GROUPS: readonly SubscriptionGroup[] = [];
const NO_SUBSCRIPTIONS: readonly Subscription[] = [];

export function readSubscriptions(answer: unknown) {
  const fields = record(answer);
  const all = list(fields?.list)?.filter(isSubscription);
  return { offered: fields?.offered === true, list: all ?? NO_SUBSCRIPTIONS };
}

const isSubscription = (value: unknown): value is Subscription => {
  const fields = record(value);
  return (
    Array.isArray(fields?.models) &&
    ['provider', 'name', 'tool', 'maker', 'state'].every((field) => typeof fields[field] === 'string')
  );
};

/** What the pickers offer of the subscriptions: those that are ready, have models and are not hidden. */
export function toGroups(
  subscriptions: readonly Subscription[],
  hidden: ReadonlySet<string>,
  catalog: readonly ModelEntry[],
): readonly SubscriptionGroup[] {
  const groups = subscriptions
    .filter(({ provider, state }) => state === 'ready' && !hidden.has(provider))
    .map((subscription) =>
      compact({
        id: subscription.provider,
        name: subscription.name,
        plan: text(subscription.plan),
        models: modelsOf(subscription, makerMark(catalog, subscription.maker)),
      }),
    )
    .filter(({ models }) => models.length > 0);
  return groups.length > 0 ? groups : NO_GROUPS;
}

function modelsOf({ provider, name, models }: Subscription, iconSvg: string | undefined): ModelEntry[] {
  return models.flatMap((raw) => {
    const model = record(raw);
    const id = text(model?.id);
    const modelName = text(model?.name);
    if (!id || !modelName) return [];
    const efforts = (list(model?.efforts) ?? []).filter((effort) => typeof effort === 'string' && effort !== 'max');
    return compact({
      key: subscriptionKey(provider, id),
      name: modelName,
      fullName: modelName,
      provider: name,
      iconSvg,
      vision: model?.images === true,
      files: false,
      thinkingLevels: efforts.length > 0 ? (efforts as string[]) : NO_THINKING,
      subscription: { provider, model: id },
    });
  });
}

/** The mark of a maker, as the catalog has it. */
export const makerMark = (catalog: readonly ModelEntry[], maker: string) =>
  catalog.find(({ provider, iconSvg }) => provider === maker && iconSvg)?.iconSvg;

const PREFIX = 'sub:';

export const subscriptionKey = (provider: string, model: string) => `${PREFIX}${provider}:${model}`;

export const isSubscriptionKey = (key: string | null | undefined) => key?.startsWith(PREFIX) ?? false;

export function parseSubscriptionKey(key: string): { provider: string; model: string } | null {
  const [, provider, model] = /^sub:([^:]+):(.+)$/s.exec(key) ?? [];
  return provider && model ? { provider, model } : null;
}

/** Stands for a chosen model whose subscription isn't listed now. */
export function missingSubscriptionModel(key: string): ModelEntry | undefined {
  const subscription = parseSubscriptionKey(key);
  if (!subscription) return undefined;
  const { provider, model } = subscription;
  return { key, name: model, provider, vision: false, files: false, thinkingLevels: NO_THINKING, subscription };
}

/** The ids of the providers that the pickers don't show, joined by commas. */
export const hiddenSubscriptions = personal(createPref('subscriptions-hidden', '', (ids) => /^[a-z0-9,-]*$/.test(ids)));

export const hiddenIn = (ids: string): ReadonlySet<string> => new Set(ids.split(',').filter(Boolean));

export function setSubscriptionShown(provider: string, shown: boolean): void {
  const hidden = new Set(hiddenIn(hiddenSubscriptions.get()));
  hidden.delete(provider);
  if (!shown) hidden.add(provider);
  hiddenSubscriptions.set([...hidden].join(','));
}
