import type { ConvexReactClient } from 'convex/react';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';
import { appState } from '@/platform/app-state';

import { refreshBillingAction, type Billing } from './billing-record';

/** How long the next try waits after the first failures in a row. After these it comes only with the app's return. */
const RETRY_DELAYS_MS = [2000, 6000, 20_000, 60_000];
const REST_AFTER_FAILURES_MS = 60_000;
const REST_AFTER_SUCCESS_MS = 10_000;

type Client = Pick<ConvexReactClient, 'action'>;
type Answer = Promise<Billing | null>;

/** How asking goes for one client. */
interface Course {
  underWay: Answer | null;
  nextRound: Answer | null;
  failures: number;
  /** A scheduled refresh is being run, and when the next one may. */
  isAsking: boolean;
  nextAt: number;
}

/** Has the backend ask the billing provider, as long as a screen shows a record that needs it. */
export function createBillingRefresh() {
  const refreshFailed = createStore(false);
  /** Each person has a client of their own. That of somebody who has left never answers: nobody may wait for it. */
  let courses = new WeakMap<Client, Course>();

  let watchers = 0;
  let client: Client | null = null;
  let stopFollowingApp: (() => void) | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function courseOf(by: Client): Course {
    const known = courses.get(by);
    if (known) return known;
    const course: Course = { underWay: null, nextRound: null, failures: 0, isAsking: false, nextAt: 0 };
    courses.set(by, course);
    return course;
  }

  /** Asks now, or joins who asks already. */
  function refreshBilling(by: Client): Answer {
    const course = courseOf(by);
    course.underWay ??= ask(by, course).finally(() => (course.underWay = null));
    return course.underWay;
  }

  /** Asks after a change: who asks already may have reached the provider before it. */
  function refreshBillingAnew(by: Client): Answer {
    const course = courseOf(by);
    if (!course.underWay) return refreshBilling(by);
    const askAgain = () => {
      course.nextRound = null;
      return refreshBilling(by);
    };
    course.nextRound ??= course.underWay.then(askAgain, askAgain);
    return course.nextRound;
  }

  async function ask(by: Client, course: Course) {
    const note = (hasFailed: boolean) => {
      course.failures = hasFailed ? course.failures + 1 : 0;
      if (courses.get(by) === course) refreshFailed.set(hasFailed);
    };
    try {
      const billing = await by.action(refreshBillingAction, {});
      note(false);
      return billing;
    } catch (error) {
      note(true);
      throw error;
    }
  }

  async function refreshWhenDue() {
    clearTimeout(timer);
    if (!client) return;
    const by = client;
    const course = courseOf(by);
    if (course.isAsking) return;
    const wait = course.nextAt - performance.now();
    if (wait > 0) {
      timer = setTimeout(refreshWhenDue, wait);
      return;
    }
    course.isAsking = true;
    try {
      await refreshBilling(by);
      course.nextAt = performance.now() + REST_AFTER_SUCCESS_MS;
    } catch {
      const delay = RETRY_DELAYS_MS[course.failures - 1];
      course.nextAt = performance.now() + (delay ?? REST_AFTER_FAILURES_MS);
      if (delay !== undefined && client === by) timer = setTimeout(refreshWhenDue, delay);
    }
    course.isAsking = false;
  }

  /** Keeps the record in step until the returned function is called. */
  function watchBilling(by: Client): () => void {
    watchers += 1;
    const isNew = client !== by;
    client = by;
    if (watchers === 1) {
      stopFollowingApp = appState.subscribe((state) => {
        if (state === 'active') void refreshWhenDue();
      });
    }
    if (isNew) void refreshWhenDue();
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

  function forget() {
    courses = new WeakMap();
    refreshFailed.set(false);
  }

  return { refreshFailed, refreshBilling, refreshBillingAnew, watchBilling, forget };
}

const refresh = createBillingRefresh();
export const { refreshFailed, refreshBilling, refreshBillingAnew, watchBilling } = refresh;

forgetOnSignOut('billing refresh', refresh.forget);
