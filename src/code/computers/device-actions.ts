import type { ConvexReactClient } from 'convex/react';

import { describeConvexError } from '@/foundation/backend/errors';

import { devicesApi } from './devices-api';

type Client = Pick<ConvexReactClient, 'mutation'>;
type Outcome = { ok: true } | { ok: false; message: string };

/** A failure in words. The fallback stands in where the backend says nothing. */
const sentence = (error: unknown, fallback: string) => {
  const words = describeConvexError(error);
  return words.toLowerCase() === 'server error' ? fallback : words;
};

const outcomeOf = (call: Promise<unknown>, fallback: string): Promise<Outcome> =>
  call.then(
    () => ({ ok: true }),
    (error: unknown) => ({ ok: false, message: sentence(error, fallback) }),
  );

/** Has replies no longer made on a computer that is signed in to this plan. */
export const stopUsingPlan = (client: Client, provider: string): Promise<Outcome> =>
  outcomeOf(
    client.mutation(devicesApi.deviceSubscriptions.stopUsing, { provider }),
    "Couldn't stop using that plan. Try again.",
  );
