import type { ConvexReactClient } from 'convex/react';

import { atMost, SIGN_OUT_PATIENCE_MS } from '@/foundation/at-most';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createBoolPref } from '@/foundation/prefs';
import { createStore } from '@/foundation/store';
import { notifications, type DeviceToken, type Notifications } from '@/platform/notifications';

import { takeBackNotifications } from './notification';
import { pushApi } from './push-api';
import { createTokenRegistration } from './token-registration';

type Client = Pick<ConvexReactClient, 'mutation'>;

/** The person first sees that their message is on its way. */
const OFFER_AFTER_MS = 1200;

/** The push token that the backend has for this phone, or is about to have. */
let registered: string | null = null;
let hasOffered = false;

/**
 * Android tells of a fresh install as "denied", and lets the app ask again after a first no. So the phone remembers
 * whether the person was asked, whoever is signed in.
 */
const wasAsked = createBoolPref('push-asked', false);

/** Counts the people who have left, so that the phone is registered anew for who comes after them. */
export const pushUsersLeft = createStore(0);

/** For what runs only once there is a kit. */
const kit = () => notifications() as Notifications;

const registration = createTokenRegistration<DeviceToken, Client>({
  keyOf: ({ type, data }) => `${type} ${typeof data === 'string' ? data : JSON.stringify(data)}`,
  allowed: async () => (await kit().permission()).status === 'granted',
  askSystem: () => kit().deviceToken(),
  register,
  failed: (error) => console.warn("[push] This phone couldn't be signed up for notifications", error),
});

async function register(device: DeviceToken, client: Client, isWanted: () => boolean) {
  const token = await kit().pushToken(device);
  const before = registered;
  if (token === before || !isWanted()) return;
  // Kept from the sending on: who leaves now takes the token back, and the backend runs calls in their order.
  registered = token;
  try {
    await client.mutation(pushApi.register, { token, platform: kit().platform });
  } catch (error) {
    if (isWanted()) registered = before;
    throw error;
  }
}

/** True when the phone gets the person's notifications. It does only if they allow it, and this asks them nothing. */
export async function registerPushToken(client: Client, token?: DeviceToken): Promise<boolean> {
  return notifications() ? registration.request(client, token) : false;
}

/** Tells whether the person who is here now still is. */
function presence(): () => boolean {
  const usersLeft = pushUsersLeft.get();
  return () => pushUsersLeft.get() === usersLeft;
}

/** The system may wait for an answer for long. Nobody is registered any more who has left meanwhile. */
async function askAndRegister(client: Client, isHere: () => boolean): Promise<boolean> {
  wasAsked.set(true);
  const { status } = await kit().askPermission();
  return status === 'granted' && isHere() && registerPushToken(client);
}

/** Asks the person, once in a run of the app and only if they have never answered before. */
export function offerPush(client: Client): void {
  if (hasOffered || !notifications()) return;
  hasOffered = true;
  const isHere = presence();
  setTimeout(async () => {
    try {
      const { status, canAskAgain } = await kit().permission();
      const isNew = status === 'undetermined' || (status !== 'granted' && !wasAsked.get());
      if (isNew && canAskAgain && isHere()) await askAndRegister(client, isHere);
    } catch (error) {
      console.warn("[push] Couldn't ask for notifications", error);
    }
  }, OFFER_AFTER_MS);
}

/** Asks the person now. True when they allow notifications and the phone gets them. */
export async function askForPush(client: Client): Promise<boolean> {
  try {
    return notifications() !== null && (await askAndRegister(client, presence()));
  } catch {
    return false;
  }
}

/** To be called before the person signs out: their notifications stop coming to this phone. */
export async function forgetPushToken(client: Client): Promise<void> {
  const token = registered;
  forget();
  if (!token) return;
  await atMost(
    SIGN_OUT_PATIENCE_MS,
    client.mutation(pushApi.unregister, { token }).catch(() => undefined),
  );
}

/** Somebody else is signed in now, or nobody: nothing can be unregistered for the former person any more. */
export function forgetPushUser(): void {
  forget();
  takeBackNotifications();
  pushUsersLeft.set((count) => count + 1);
}

forgetOnSignOut('push', forgetPushUser);

function forget() {
  registration.forget();
  registered = null;
}
