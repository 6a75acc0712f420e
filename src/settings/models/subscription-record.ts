import { useMemo } from 'react';

import { compact, flag, list, number, record, text } from '@/foundation/readers';
import type { Subscription } from '@/models/subscriptions';
import { useSubscriptions } from '@/models/use-subscriptions';

/** A sign-in at the maker's that is under way. */
export interface SubscriptionLogin {
  /** "waiting" once its page can be opened, "failed", or another word while it starts. */
  status: string;
  url?: string;
  /** What the maker's page asks for. */
  code?: string;
  /** The code that was pasted is being checked. */
  answered: boolean;
  error?: string;
}

/** A plan or key that the person has with a maker of models. */
export interface SubscriptionRecord {
  provider: string;
  name: string;
  /** The maker's program that the plan is used through. */
  tool: string;
  maker: string;
  /** "ready", "expired", or another word when it isn't connected. */
  state: string;
  /** "key" for a key, "code" when the maker's page ends with a code, and another word when it asks for one. */
  connect: string;
  plan?: string;
  /** The end of the key. */
  hint?: string;
  modelCount: number;
  login?: SubscriptionLogin;
  /** The computer that is signed in to the plan, where the replies are made. */
  device?: { id: string; name: string };
  checkedAt?: number;
  /** Where the maker gives out keys. */
  keyPage?: string;
  /** What the maker's keys begin with. */
  keyLooksLike?: string;
}

function loginOf(raw: unknown): SubscriptionLogin | undefined {
  const login = record(raw);
  if (!login) return undefined;
  return compact({
    status: text(login.status) ?? 'starting',
    url: text(login.url),
    code: text(login.code),
    answered: flag(login.answered) ?? false,
    error: text(login.error),
  });
}

function deviceOf(raw: unknown) {
  const device = record(raw);
  const id = text(device?.id);
  return id ? { id, name: text(device?.name) ?? 'your computer' } : undefined;
}

export const toRecord = ({ provider, name, tool, maker, state, ...more }: Subscription): SubscriptionRecord =>
  compact({
    provider,
    name,
    tool,
    maker,
    state,
    connect: text(more.connect) ?? 'device',
    plan: text(more.plan),
    hint: text(more.hint),
    modelCount: list(more.models)?.length ?? 0,
    login: loginOf(more.login),
    device: deviceOf(more.device),
    checkedAt: number(more.checkedAt),
    keyPage: text(more.keyPage),
    keyLooksLike: text(more.keyLooksLike),
  });

export function useSubscriptionRecords(enabled = true) {
  const { list: all, offered, loaded } = useSubscriptions(enabled);
  const records = useMemo(() => all.map(toRecord), [all]);
  return { records, offered, loaded };
}
