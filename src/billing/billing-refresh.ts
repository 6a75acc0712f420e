import type { ConvexReactClient } from 'convex/react';

import { createStore } from '@/foundation/store';
import { appState } from '@/platform/app-state';

import { refreshBillingAction, type Billing } from './billing-record';

/** How long the next try waits after the first failures in a row. After these it comes only with the app's return. */
const RETRY_DELAYS_MS = [2000, 6000, 20_000, 60_000];
const REST_AFTER_FAILURES_MS = 60_000;
const REST_AFTER_SUCCESS_MS = 10_000;

type Client = Pick<ConvexReactClient, 'action'>;

/** Has the backend ask the billing provider, as long as a screen shows a record that needs it. */
export function createBillingRefresh() {
  const refreshFailed = createStore(false);
  let failures = 0;
  let underWay: Promise<Billing | null> | null = null;
  let nextRound: Promise<Billing | null> | null = null;

  let watchers = 0;
  let client: Client | null = null;
  let stopFollowingApp: (() => void) | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isAsking = false;
  let nextAt = 0;

  /** Asks now, or joins who asks already. */
  function refreshBilling(by: Client): Promise<Billing | null> {
    underWay ??= ask(by).finally(() => (underWay = null));
    return underWay;
  }

  /** Asks after a change: who asks already may have reached the provider before it. */
  function refreshBillingAnew(by: Client): Promise<Billing | null> {
    if (!underWay) return refreshBilling(by);
    const askAgain = () => {
      nextRound = null;
      return refreshBilling(by);
    };
    nextRound ??= underWay.then(askAgain, askAgain);
    return nextRound;
  }

  async function ask(by: Client) {
    try {
      const billing = await by.action(refreshBillingAction, {});
      failures = 0;
      refreshFailed.set(false);
      return billing;
    } catch (error) {
      failures += 1;
      refreshFailed.set(true);
      throw error;
    }
  }

  async function refreshWhenDue() {
    clearTimeout(timer);
    if (!client || isAsking) return;
    const wait = nextAt - Date.now();
    if (wait > 0) {
      timer = setTimeout(refreshWhenDue, wait);
      return;
    }
    isAsking = true;
    try {
      await refreshBilling(client);
      nextAt = Date.now() + REST_AFTER_SUCCESS_MS;
    } catch {
      const delay = RETRY_DELAYS_MS[failures - 1];
      nextAt = Date.now() + (delay ?? REST_AFTER_FAILURES_MS);
      if (delay !== undefined && watchers > 0) timer = setTimeout(refreshWhenDue, delay);
    }
    isAsking = false;
  }

  /** Keeps the record in step until the returned function is called. */
  function watchBilling(by: Client): () => void {
    watchers += 1;
    client = by;
    if (watchers === 1) {
      stopFollowingApp = appState.subscribe((state) => {
        if (state === 'active') void refreshWhenDue();
      });
      void refreshWhenDue();
    }
    let isWatching = true;
    return () => {
      if (!isWatching) return;
      isWatching = false;
      watchers -= 1;
      if (watchers > 0) return;
      stopFollowingApp?.();
      clearTimeout(timer);
      client = null;
    };
  }

  return { refreshFailed, refreshBilling, refreshBillingAnew, watchBilling };
}

export const { refreshFailed, refreshBilling, refreshBillingAnew, watchBilling } = createBillingRefresh();
