import { getFunctionName } from 'convex/server';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';
import { BlockedWindow } from '@/platform/blocked-window';

import { extraUsageSignature } from './billing-signature';
import { buy } from './buy';
import type { Client } from './provider';

const alerts = vi.hoisted(() => ({ answer: 'Charge', titles: [] as string[] }));
vi.mock('@/platform/alert', () => ({
  dropAlerts: () => {},
  showAlert(title: string, _: string, buttons: { text: string; onPress: () => void }[]) {
    alerts.titles.push(title);
    buttons.find(({ text }) => ['OK', 'Open page', alerts.answer].includes(text))?.onPress();
  },
}));
const page = vi.hoisted(() => ({ visit: async () => {} }));
vi.mock('@/platform/browser-session', () => ({ openBrowserPage: () => page.visit() }));

const LOST = new Error('Connection lost while action was in flight');

/** A provider with the person's card, and what the app has been told of the record. */
function provider({ card = true } = {}) {
  const calls: string[] = [];
  const state = { charges: 0, isOnline: true, isTold: true, seen: 0, period: 1, refusal: '', attach: async () => {}, refresh: async () => {} };
  const recordOf = (included: number, periodEnd: number) => ({
    status: 'ready',
    plan: { id: 'brenn', periodEnd },
    extraUsage: { included },
  });
  const client = {
    connectionState: () => ({ isWebSocketConnected: state.isOnline }),
    subscribeToConnectionState: () => () => {},
    async action(reference: never) {
      const name = getFunctionName(reference);
      calls.push(name);
      if (name === 'billing:refresh') {
        await state.refresh();
        return recordOf(state.isTold ? state.charges : 0, state.period);
      }
      if (name === 'autumn:attach') await state.attach();
      if (name === 'autumn:attach' && state.refusal) return { data: null, error: { message: state.refusal } };
      const url = name === 'autumn:checkout' && !card ? 'https://pay.example/1' : undefined;
      return { data: { url }, error: null };
    },
  } as unknown as Client;
  const press = (quantity = 5) =>
    buy(client, {
      purchase: { productId: 'extra_usage', successUrl: '', options: [{ featureId: 'extra_usage', quantity }] },
      seen: () => recordOf(state.seen, 1),
      signatureOf: extraUsageSignature,
      question: () => ({ title: '', message: '', confirmLabel: 'Charge' }),
      notStarted: "Couldn't start",
      notMade: "Couldn't charge",
      controlsColor: '',
    }).catch((failure: Error & { advice?: string }) => [failure.message, failure.advice?.slice(0, 23)]);
  return { state, press, count: (name: string) => calls.filter((call) => call === name).length };
}

/** Presses, and lets half a minute pass. */
async function pressed<T>(press: () => Promise<T>) {
  const outcome = press();
  await vi.advanceTimersByTimeAsync(30_000);
  return outcome;
}

const DOUBTFUL = ["Couldn't charge", 'The connection was lost'];

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  forgetUser();
  vi.useRealTimers();
  alerts.answer = 'Charge';
  alerts.titles.length = 0;
  page.visit = async () => {};
});

it('knows a charge that went through although the connection broke', async () => {
  const { state, press } = provider();
  state.attach = async () => {
    state.charges += 1;
    throw LOST;
  };
  expect(await pressed(press)).toBe('bought');
  expect(state.charges).toBe(1);
});

it.each([
  ['the record can’t be had at first', 0, true],
  ['the charge is still under way', 3000, false],
])('charges once when the person presses again after a lost connection and %s', async (_, lands, fails) => {
  const { state, press } = provider();
  state.attach = async () => {
    setTimeout(() => (state.charges += 1), lands);
    throw LOST;
  };
  if (fails) state.refresh = async () => Promise.reject(new Error('out of order'));
  const first = press();
  await vi.advanceTimersByTimeAsync(10);
  expect(await first).toEqual(DOUBTFUL);
  state.refresh = async () => {};
  expect(await pressed(press)).toBe('bought');
  expect(state.charges).toBe(1);
});

it('charges after all when nothing had gone through, and again for who has seen the first charge', async () => {
  const { state, press } = provider();
  state.attach = async () => Promise.reject(LOST);
  expect(await pressed(press)).toEqual(DOUBTFUL);
  // The wait for the last payment is no longer for that.
  vi.setSystemTime(Date.now() - 3_600_000);
  state.attach = async () => void (state.charges += 1);
  expect(await pressed(press)).toBe('bought');
  expect(state.charges).toBe(1);
  state.seen = 1;
  expect(await pressed(press)).toBe('bought');
  expect(state.charges).toBe(2);
});

it('finds a payment over which the app was closed, and adds no other amount to it unseen', async () => {
  const closed = provider();
  closed.state.attach = () => new Promise(() => {});
  void closed.press();
  await vi.advanceTimersByTimeAsync(0);

  const { state, press, count } = provider();
  state.charges = 1;
  expect(await pressed(() => press(20))).toBe('declined');
  expect(alerts.titles.at(-1)).toBe('Your last payment went through');
  expect(count('autumn:attach')).toBe(0);
});

it('takes one more press where the browser has blocked the window', async () => {
  const { press } = provider({ card: false });
  const visit = vi.fn().mockRejectedValueOnce(new BlockedWindow()).mockResolvedValue(undefined);
  page.visit = visit;
  expect(await pressed(press)).toBe('visited');
  expect([visit.mock.calls.length, alerts.titles]).toEqual([2, ['Ready to continue']]);
});

it('tells a refusal as it is, and asks nobody to check anything', async () => {
  const { state, press, count } = provider();
  state.attach = async () => Promise.reject(new Error('declined'));
  expect(await pressed(press)).toEqual(["Couldn't charge", undefined]);
  expect(count('billing:refresh')).toBe(0);
});

it('tells of a card that was declined, which no moment mends', async () => {
  const { state, press } = provider();
  state.refusal = 'The card was declined.';
  expect(await pressed(press)).toEqual(["Couldn't charge", 'Your card was declined.']);
});

it('buys once when two screens ask for the same, and nothing after a no', async () => {
  const { state, press, count } = provider();
  state.attach = async () => void (state.charges += 1);
  expect(await Promise.all([press(), press()])).toEqual(['bought', 'declined']);
  expect([state.charges, count('autumn:checkout')]).toEqual([1, 1]);
  alerts.answer = 'Cancel';
  expect(await press()).toBe('declined');
  expect([state.charges, count('autumn:attach')]).toEqual([1, 1]);
});

it.each([
  ['', 1],
  [', and a new period has begun', 2],
])('shows the provider’s page once to who has paid there before the backend is told%s', async (_, period) => {
  const { state, press, count } = provider({ card: false });
  state.period = period;
  page.visit = async () => {
    state.charges += 1;
    state.isTold = false;
    setTimeout(() => (state.isTold = true), 2000);
  };
  const first = press();
  await vi.advanceTimersByTimeAsync(100);
  expect(await first).toBe('visited');
  expect(await pressed(press)).toBe('bought');
  expect([state.charges, count('autumn:checkout')]).toEqual([1, 1]);
});

it('takes a new period for no purchase, after a lost connection and after a page that was left', async () => {
  const lost = provider();
  lost.state.period = 2;
  lost.state.attach = async () => Promise.reject(LOST);
  expect(await pressed(lost.press)).toEqual(DOUBTFUL);
  forgetUser();

  const left = provider({ card: false });
  expect(await pressed(left.press)).toBe('visited');
  left.state.period = 2;
  expect(await pressed(left.press)).toBe('visited');
  expect(left.count('autumn:checkout')).toBe(2);
});

it('looks out for the change while the page is open, and once more on return', async () => {
  const { state, press, count } = provider({ card: false });
  page.visit = () => new Promise((resolve) => setTimeout(resolve, 60_000));
  setTimeout(() => (state.charges = 1), 9000);
  const visit = press();
  await vi.advanceTimersByTimeAsync(59_000);
  expect(count('billing:refresh')).toBe(3);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await visit).toBe('visited');
  expect(count('billing:refresh')).toBe(4);
});
