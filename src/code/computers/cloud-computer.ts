import type { ConvexReactClient } from 'convex/react';

import { describeConvexError } from '@/foundation/backend/errors';
import { mutation, query } from '@/foundation/backend/reference';
import { forgetOnSignOut } from '@/foundation/forget-user';

/** The computer that the service keeps for people who pay. */
export const cloudApi = {
  get: query('cloud:get'),
  ensure: mutation('cloud:ensure'),
  warm: mutation('cloud:warm'),
  reset: mutation('cloud:reset'),
};

type Client = Pick<ConvexReactClient, 'mutation'>;

const REST_AFTER_FAILURE_MS = 300_000;

let isAsking = false;
let notBefore = 0;
forgetOnSignOut('cloud computer', () => {
  isAsking = false;
  notBefore = 0;
});


/** Makes sure that the person has a cloud computer. Several screens may ask at once, and again after a failure. */
export async function ensureCloudComputer(client: Client): Promise<void> {
  if (isAsking || Date.now() < notBefore) return;
  isAsking = true;
  try {
    await client.mutation(cloudApi.ensure, {});
  } catch {
    notBefore = Date.now() + REST_AFTER_FAILURE_MS;
  } finally {
    isAsking = false;
  }
}

/** Wakes it, so that it is there when the first message comes. Without that the message merely waits. */
export const warmCloudComputer = (client: Client): void =>
  void client.mutation(cloudApi.warm, {}).catch(() => undefined);

export async function resetCloudComputer(client: Client): Promise<{ ok: true } | { ok: false; message: string }> {
  try {
    await client.mutation(cloudApi.reset, {});
    return { ok: true };
  } catch (error) {
    const message = describeConvexError(error);
    const saysNothing = message.toLowerCase() === 'server error';
    return { ok: false, message: saysNothing ? 'Something went wrong. Try again in a moment.' : message };
  }
}
