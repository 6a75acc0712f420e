import type { ConvexReactClient } from 'convex/react';

import { onePress } from '@/app-state/one-press';
import { ownWords, TRY_AGAIN } from '@/foundation/backend/errors';
import { outcomeOf, type Outcome } from '@/foundation/backend/outcome';
import { final, mutation, query } from '@/foundation/backend/reference';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { compact, record, text } from '@/foundation/readers';
import { oneOf } from '@/message/readers/tolerant';

/** The computer that the service keeps for people who pay. */
export const cloudApi = {
  get: query('cloud:get'),
  ensure: mutation('cloud:ensure'),
  warm: mutation('cloud:warm'),
  reset: final(mutation('cloud:reset')),
};

type Client = Pick<ConvexReactClient, 'mutation'>;

const REST_AFTER_FAILURE_MS = 300_000;

const RESTED = { isAsking: false, notBefore: 0 };

/** Of the person who is signed in: what the backend says to a former one's call changes nothing here. */
let asks = { ...RESTED };
forgetOnSignOut('cloud computer', () => void (asks = { ...RESTED }));

/** Makes sure that the person has a cloud computer. Several screens may ask at once, and again after a failure. */
export async function ensureCloudComputer(client: Client): Promise<void> {
  const mine = asks;
  if (mine.isAsking || Date.now() < mine.notBefore) return;
  mine.isAsking = true;
  try {
    await client.mutation(cloudApi.ensure, {});
  } catch {
    mine.notBefore = Date.now() + REST_AFTER_FAILURE_MS;
  } finally {
    mine.isAsking = false;
  }
}

/** Wakes it, so that it is there when the first message comes. Without that the message merely waits. */
export const warmCloudComputer = (client: Client): void =>
  void client.mutation(cloudApi.warm, {}).catch(() => undefined);

export const resetCloudComputer = (client: Client): Promise<Outcome> =>
  outcomeOf(
    onePress({ name: 'reset cloud computer' }, () => client.mutation(cloudApi.reset, {})),
    (error) => ownWords(error, TRY_AGAIN),
  );

/** How the cloud computer stands. */
export interface CloudComputer {
  /** Once it exists. */
  deviceId?: string;
  state: 'asleep' | 'waking' | 'awake' | 'pausing';
  /** It has run before, so there may be something on it. */
  started: boolean;
  error?: string;
}

const stateOf = oneOf('asleep', 'waking', 'awake', 'pausing');

const STATE_NAMES: Readonly<Record<CloudComputer['state'], string>> = {
  asleep: 'Asleep',
  waking: 'Starting',
  awake: 'Running',
  pausing: 'Going to sleep',
};

/** Undefined where none is offered. */
export function toCloudComputer(answer: unknown): CloudComputer | undefined {
  const fields = record(answer);
  if (fields?.offered !== true) return undefined;
  return compact({
    deviceId: text(fields.deviceId),
    state: stateOf(fields.state) ?? 'asleep',
    started: fields.started === true,
    error: text(fields.error),
  });
}

export const cloudStateName = ({ state }: CloudComputer): string => STATE_NAMES[state];
