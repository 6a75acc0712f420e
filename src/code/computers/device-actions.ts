import type { ConvexReactClient } from 'convex/react';

import { onePress } from '@/app-state/one-press';
import { ownWords } from '@/foundation/backend/errors';
import { outcomeOf, type Outcome, type Refusal } from '@/foundation/backend/outcome';
import { createWish } from '@/foundation/backend/wishes';
import { list, record } from '@/foundation/readers';
import { inWrittenOrder } from '@/foundation/written-order';

import type { Computer } from './computer';
import { devicesApi } from './devices-api';
import { formatLinkCode } from './link-code';

type Client = Pick<ConvexReactClient, 'mutation'>;

/** The computer that shows a code. */
export interface FoundLink {
  /** As the backend writes it. */
  code: string;
  name: string;
  platform: Computer['platform'];
}

const wordsOr = (fallback: string) => (error: unknown) => ownWords(error, fallback);

/** The backend's answer. A call that failed counts as refused. */
const orRefusal = <Answer>(call: Promise<Answer>, fallback: string): Promise<Answer | Refusal> =>
  call.catch((error: unknown): Refusal => ({ ok: false, message: ownWords(error, fallback) }));

/** Asks which computer shows a code. */
export async function findLink(client: Client, code: string): Promise<{ ok: true; link: FoundLink } | Refusal> {
  const call = client.mutation(devicesApi.devices.findLink, { code: formatLinkCode(code) });
  const answer = await orRefusal(call, "Couldn't check that code. Try again.");
  if (!answer.ok) return answer;
  const { code: found, name, platform } = answer;
  return { ok: true, link: { code: found, name: inWrittenOrder(name), platform } };
}

export const approveLink = (client: Client, { code, name }: FoundLink): Promise<{ ok: true; name: string } | Refusal> =>
  orRefusal(client.mutation(devicesApi.devices.approveLink, { code }), `Couldn't link ${name}. Try again.`);

/** Nobody waits for it: an unanswered code ends by itself. */
export function denyLink(client: Client, { code }: FoundLink): void {
  client
    .mutation(devicesApi.devices.denyLink, { code })
    .catch((error: unknown) => console.warn("Couldn't turn a computer down.", error));
}

const wishName = createWish<{ deviceId: string; name: string }>({
  name: 'computer name',
  failed: "Couldn't rename the computer",
  send: (client, args) => client.mutation(devicesApi.devices.rename, args),
  about: ({ deviceId }) => deviceId,
  query: devicesApi.devices.list,
  read: (answer, { deviceId }) => devicesIn(answer).find((device) => device?.id === deviceId)?.name,
  show: (answer, { deviceId, name }) => ({
    ...record(answer),
    devices: devicesIn(answer).map((device) => (device?.id === deviceId ? { ...device, name } : device)),
  }),
});
const devicesIn = (answer: unknown) => (list(record(answer)?.devices) ?? []).map(record);

export const renameComputer = (client: ConvexReactClient, deviceId: string, name: string): Promise<Outcome> =>
  outcomeOf(wishName(client, { deviceId, name }), wordsOr("Couldn't rename the computer. Try again."));

/** `gone` is called as soon as it is being unlinked. */
export function unlinkComputer(
  client: Client,
  deviceId: string,
  name: string,
  gone: () => void,
): Promise<Outcome> {
  const unlinked = onePress({ name: `unlink ${deviceId}` }, () => {
    gone();
    return client.mutation(devicesApi.devices.unlink, { deviceId });
  });
  return outcomeOf(unlinked, wordsOr(`Couldn't unlink ${name}. Try again.`));
}

/** Has replies made on a computer that is signed in to this plan. */
export const startUsingPlan = (client: Client, deviceId: string, provider: string): Promise<Outcome> =>
  outcomeOf(client.mutation(devicesApi.deviceSubscriptions.use, { deviceId, provider }), wordsOr("Couldn't use that plan. Try again."));

export const stopUsingPlan = (client: Client, provider: string): Promise<Outcome> =>
  outcomeOf(client.mutation(devicesApi.deviceSubscriptions.stopUsing, { provider }), wordsOr("Couldn't stop using that plan. Try again."));
