import type { ConvexReactClient } from 'convex/react';

import { activityApi, type Registration } from './activity-api';

/** Tokens, the app's state and the activity often change together. */
const SEND_AFTER_MS = 500;

/** Keeps the backend's picture of this phone in step with what `describe` gives. */
export function createRegistration(client: Pick<ConvexReactClient, 'mutation'>, describe: () => Registration) {
  let sent: string | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isOver = false;
  /** An older backend refuses a field that it doesn't know. */
  let refusesIcons = false;

  function schedule(): void {
    if (!isOver) timer ??= setTimeout(send, SEND_AFTER_MS);
  }

  async function send() {
    timer = undefined;
    const { icons, ...registration }: Registration = describe();
    const sendsIcons = icons !== undefined && !refusesIcons;
    const told = sendsIcons ? { ...registration, icons } : registration;
    const text = JSON.stringify(told);
    if (text === sent) return;
    sent = text;
    try {
      await client.mutation(activityApi.register, told);
    } catch (error) {
      if (sent === text) sent = null;
      if (sendsIcons && String(error).includes('icons')) {
        refusesIcons = true;
        schedule();
      } else {
        console.warn('The Live Activity’s tokens couldn’t be sent to Korvu.', error);
      }
    }
  }

  return {
    schedule,
    /** The next sending happens even if nothing has changed. */
    repeat() {
      sent = null;
    },
    stop() {
      isOver = true;
      clearTimeout(timer);
    },
  };
}
