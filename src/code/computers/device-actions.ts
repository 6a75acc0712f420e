import type { ConvexReactClient } from 'convex/react';

import { ownWords } from '@/kit/pages/failure-words';

import type { Computer } from './computer';
import { devicesApi } from './devices-api';
import { formatLinkCode } from './link-code';

type Client = Pick<ConvexReactClient, 'mutation'>;
type Refusal = { ok: false; message: string };
export type Outcome = { ok: true } | Refusal;

/** The computer that shows a code. */
export interface FoundLink {
  /** As the backend writes it. */
  code: string;
  name: string;
  platform: Computer['platform'];
}

async function orRefusal<Result>(call: () => Promise<Result>, fallback: string): Promise<Result | Refusal> {
  try {
    return await call();
  } catch (error) {
    return { ok: false, message: ownWords(error, fallback) };
  }
}

const outcomeOf = (call: () => Promise<unknown>, fallback: string): Promise<Outcome> =>
  orRefusal(async () => {
    await call();
    return { ok: true } as const;
  }, fallback);

/** Asks which computer shows a code. */
export const findLink = (client: Client, code: string): Promise<{ ok: true; link: FoundLink } | Refusal> =>
  orRefusal(async () => {
    const answer = await client.mutation(devicesApi.devices.findLink, { code: formatLinkCode(code) });
    if (!answer.ok) return answer;
    const { code: found, name, platform } = answer;
    return { ok: true as const, link: { code: found, name, platform } };
  }, "Couldn't check that code. Try again.");

export const approveLink = (client: Client, { code, name }: FoundLink): Promise<{ ok: true; name: string } | Refusal> =>
  orRefusal(() => client.mutation(devicesApi.devices.approveLink, { code }), `Couldn't link ${name}. Try again.`);

/** Nobody waits for it: an unanswered code ends by itself. */
export function denyLink(client: Client, { code }: FoundLink): void {
  client
    .mutation(devicesApi.devices.denyLink, { code })
    .catch((error: unknown) => console.warn("Couldn't turn a computer down.", error));
}

export const renameComputer = (client: Client, deviceId: string, name: string): Promise<Outcome> =>
  outcomeOf(
    () => client.mutation(devicesApi.devices.rename, { deviceId, name }),
    "Couldn't rename the computer. Try again.",
  );

export const unlinkComputer = (client: Client, deviceId: string, name: string): Promise<Outcome> =>
  outcomeOf(() => client.mutation(devicesApi.devices.unlink, { deviceId }), `Couldn't unlink ${name}. Try again.`);

/** Has replies made on a computer that is signed in to this plan. */
export const startUsingPlan = (client: Client, deviceId: string, provider: string): Promise<Outcome> =>
  outcomeOf(
    () => client.mutation(devicesApi.deviceSubscriptions.use, { deviceId, provider }),
    "Couldn't use that plan. Try again.",
  );

export const stopUsingPlan = (client: Client, provider: string): Promise<Outcome> =>
  outcomeOf(
    () => client.mutation(devicesApi.deviceSubscriptions.stopUsing, { provider }),
    "Couldn't stop using that plan. Try again.",
  );
