/*
 * Checks how a phone is signed up for notifications and signed off again, how the backend learns
 * of the thread on screen, and what a tap opens. The code runs against a test backend, while the
 * platform's notifications are replaced by a kit that works on the shared phone object. A test
 * sets that object's fields, calls the code or renders PushSync, fires the listeners that the kit
 * has kept, and looks at what the backend has stored. The modules keep state from test to test, so
 * the set-up also forgets the former person.
 */
import { act, cleanup, render } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi, type Mock } from 'vitest';

import { setThreadHost } from '@/app-state/thread-host';
import { forgetUser } from '@/foundation/forget-user';
import type { DeviceToken, Notifications, Payload, Tap } from '@/platform/notifications';

import { functions } from '../../service/functions';
import { startTestBackend } from '../../service/backend/testing';
import { withBackend } from '../../tests/backend-provider';
import { takeBackNotifications } from './notification';
import { PushSync } from './push-sync';
import { askForPush, forgetPushToken, forgetPushUser, offerPush, registerPushToken } from './push-token';
import { useWatchThread } from './watch-thread';

/**
 * Where a sign-out can cut into a registration. Nothing ever reports 'none', so in that case the
 * sign-out comes after the registration has ended.
 */
type Step = 'permission' | 'deviceToken' | 'pushToken' | 'register' | 'none';

/** A phone whose notifications the test drives. */
const phone = vi.hoisted(() => ({
  status: 'granted',
  canAskAgain: undefined as boolean | undefined,
  answer: 'granted',
  token: 'phone',
  /** Hears of every step of a registration while it is under way. */
  onStep: (_: Step) => {},
  asked: 0,
  launchTap: null as Tap | null,
  // The kit overwrites these three with the listeners it is given. The set-up before each test
  // doesn't put them back.
  tap: (_: Tap) => {},
  newToken: (_: DeviceToken) => {},
  isShown: (_: Payload): boolean => true,
  /** What stands on the lock screen. */
  listed: [] as Payload[],
}));

vi.mock('expo-router', () => ({ router: { canDismiss: () => false } }));
vi.mock('@/platform/notifications', () => {
  const kit: Notifications = {
    platform: 'ios',
    async permission() {
      // The pause lets request() note the run as running before this step is told. A sign-out on
      // 'permission' thus meets a registration that is under way, not one that is still being
      // started.
      await null;
      phone.onStep('permission');
      // Unless a test says otherwise, the system can be asked again only while the status is
      // 'undetermined'.
      return { status: phone.status, canAskAgain: phone.canAskAgain ?? phone.status === 'undetermined' };
    },
    async askPermission() {
      phone.asked += 1;
      // The answer stays as the phone's status, so a registration that follows finds it in
      // permission().
      phone.status = phone.answer;
      return kit.permission();
    },
    async deviceToken() {
      phone.onStep('deviceToken');
      return { type: 'ios', data: phone.token };
    },
    async pushToken({ data }) {
      phone.onStep('pushToken');
      // The backend sees only this form: the device token 'phone' is stored as 'push-phone'.
      return `push-${data}`;
    },
    onDeviceToken(listener) {
      phone.newToken = listener;
      return () => {};
    },
    setPresentation(isShown) {
      phone.isShown = isShown;
      return () => {};
    },
    launchTap: () => phone.launchTap,
    onTap(listener) {
      phone.tap = listener;
      return () => {};
    },
    async takeBack(isGone) {
      phone.listed = phone.listed.filter((payload) => !isGone(payload));
    },
  };
  return { notifications: () => kit };
});

let service: Awaited<ReturnType<typeof startTestBackend>>;
let ana: ConvexReactClient;

beforeEach(async () => {
  Object.assign(phone, { status: 'granted', canAskAgain: undefined, answer: 'granted', token: 'phone', onStep: () => {}, asked: 0, launchTap: null });
  // Clears the token and the running registration that the module still holds from the test
  // before. It doesn't reset the note that notifications were offered, which lasts as long as the
  // module.
  forgetPushUser();
  service = await startTestBackend(functions);
  ana = service.reactClient('ana');
});
afterEach(async () => {
  // Real time comes back first, and the components unmount while the backend can still take their
  // last calls.
  vi.useRealTimers();
  cleanup();
  await service.close();
});

const known = (account: string) => {
  // A failed call gives undefined, which matches no expected list, so a waiting test simply looks
  // again.
  const outcome = service.backend.backstage('push.known', {}, { account, origin: '' });
  return outcome.success ? (outcome.value as { tokens: string[]; watching: string[] }) : undefined;
};

/** The client, which also tells the phone's test when a registration is on its way to the backend. */
function told(client: ConvexReactClient) {
  const mutation = vi.fn((reference: never, args: object) => {
    // The call is handed on before the step is told, so a sign-out during 'register' sends its
    // unregister after it. Only register carries a platform, which tells it from the other calls.
    const answer = client.mutation(reference, args as never);
    if ('platform' in args) phone.onStep('register');
    return answer;
  });
  return { mutation: mutation as unknown as Mock & ConvexReactClient['mutation'] };
}

it.each<Step>(['permission', 'deviceToken', 'pushToken', 'register', 'none'])(
  'leaves no token behind for who signs out during the step "%s", and signs the next one up',
  async (step) => {
    const client = told(ana);
    let left: Promise<void> | undefined;
    phone.onStep = (now) => {
      // Up to 'pushToken' the sign-out finds no token to take back, and the registration stops by
      // itself because it is no longer wanted. At 'register' the token is already noted, so it is
      // unregistered.
      if (now === step) left ??= forgetPushToken(client);
    };
    await registerPushToken(client);
    await (left ?? forgetPushToken(client));
    expect(known('ana')?.tokens).toEqual([]);

    phone.onStep = () => {};
    // The phone's token is the same as before. It reaches the backend again only because the
    // sign-out made the phone forget it.
    expect(await registerPushToken(service.reactClient('ben'))).toBe(true);
    expect(known('ben')?.tokens).toEqual(['push-phone']);
  },
);

it('registers each token once, and one that comes meanwhile after the running one', async () => {
  const client = told(ana);
  const first = registerPushToken(client);
  void registerPushToken(client, { type: 'ios', data: 'passed over' });
  // Only one token can wait behind the running registration, so this one replaces 'passed over'.
  // The call without a token just joins the running one.
  void registerPushToken(client, { type: 'ios', data: 'newer' });
  await Promise.all([first, registerPushToken(client)]);
  await vi.waitFor(() => expect(known('ana')?.tokens).toEqual(['push-phone', 'push-newer']));
  // A token that is registered already makes no third call.
  await registerPushToken(client, { type: 'ios', data: 'newer' });
  expect(client.mutation).toHaveBeenCalledTimes(2);
});

it('lets nobody wait for a connection in order to sign out', async () => {
  // Without a registered token the sign-out would have nothing to send and would end at once.
  await registerPushToken(ana);
  vi.useFakeTimers();
  const left = vi.fn();
  // The call never settles, so only the time limit can end the wait: not yet at 3999 ms, but at
  // 4000.
  void forgetPushToken({ mutation: () => new Promise(() => {}) }).then(left);
  await vi.advanceTimersByTimeAsync(3999);
  expect(left).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(left).toHaveBeenCalled();
});

it('leaves nothing on the lock screen of threads that are locked, nor of who has left', () => {
  const [reply, other, code] = [{ threadId: 'a' }, { threadId: 'b' }, { kind: 'code', threadId: 'b' }];
  phone.listed = [reply, other, code];
  takeBackNotifications(['a']);
  expect(phone.listed).toEqual([other, code]);
  // Signing out takes back notifications without naming threads, so those of thread b go too.
  forgetUser();
  expect(phone.listed).toEqual([]);
});

it('offers notifications once, to a person who has never answered', async () => {
  vi.useFakeTimers();
  const client = { mutation: vi.fn().mockResolvedValue(null) };
  phone.status = 'undetermined';
  offerPush(client);
  offerPush(client);
  // The offer waits 1200 ms: nobody is asked at 1199, and the next millisecond asks once for both
  // calls.
  await vi.advanceTimersByTimeAsync(1199);
  expect(phone.asked).toBe(0);
  await vi.advanceTimersByTimeAsync(1);
  expect([phone.asked, client.mutation.mock.calls.length]).toEqual([1, 1]);

  // Back to a status that would allow asking, so that only the note of the earlier offer holds the
  // third one back. askForPush doesn't heed that note and asks again.
  phone.status = 'undetermined';
  offerPush(client);
  await vi.advanceTimersByTimeAsync(5000);
  expect(phone.asked).toBe(1);
  expect(await askForPush(client)).toBe(true);
});

it('asks on Android, where a new install reads as denied, and not again after a no', async () => {
  Object.assign(phone, { status: 'denied', canAskAgain: true, answer: 'denied' });
  const client = { mutation: vi.fn().mockResolvedValue(null) };
  const timesAsked: number[] = [];
  for (let run = 0; run < 2; run += 1) {
    // A fresh module stands for a new start of the app: it has offered nothing yet, so only the
    // remembered answer can keep the second run from asking.
    vi.resetModules();
    const push = await import('./push-token');
    vi.useFakeTimers();
    push.offerPush(client);
    await vi.advanceTimersByTimeAsync(1300);
    vi.useRealTimers();
    // The count runs on over both runs, so a second 1 means that the second run asked nobody.
    timesAsked.push(phone.asked);
  }
  expect(timesAsked).toEqual([1, 1]);
});

it('signs nobody up who leaves while the system asks them, and so the next one', async () => {
  phone.status = 'undetermined';
  // The client of somebody who has left never answers.
  const gone = { mutation: vi.fn(() => new Promise<never>(() => {})) };
  const asking = askForPush(gone);
  // Runs while askForPush still waits for the system, so the 'granted' that follows counts for
  // somebody who has left.
  forgetPushUser();
  expect(await asking).toBe(false);
  expect(gone.mutation).not.toHaveBeenCalled();
  expect(await registerPushToken(service.reactClient('ben'))).toBe(true);
});

function Watching({ threadId }: { threadId: string | null }) {
  useWatchThread(threadId, true);
  return <PushSync />;
}

it('signs the phone up for who comes next without a sign-out, and for new tokens', async () => {
  render(<PushSync />, { wrapper: withBackend(ana) });
  await vi.waitFor(() => expect(known('ana')?.tokens).toEqual(['push-phone']));
  const calls = vi.spyOn(ana, 'mutation');
  // Nobody signs out at the backend here. The count of people who left goes up, and that alone
  // brings the new call.
  act(forgetPushUser);
  await vi.waitFor(() => expect(calls).toHaveBeenCalledTimes(1));
  act(() => phone.newToken({ type: 'ios', data: 'new' }));
  // The list still holds 'push-phone', since nothing unregistered it, hence toContain.
  await vi.waitFor(() => expect(known('ana')?.tokens).toContain('push-new'));
});

it('keeps quiet about the thread on screen, which the backend knows too', async () => {
  const view = render(<Watching threadId="a" />, { wrapper: withBackend(ana) });
  await vi.waitFor(() => expect(known('ana')?.watching).toEqual(['a']));
  expect(
    [{ threadId: 'a' }, { threadId: 'a', kind: 'code' }, { threadId: 'b' }, {}].map((payload) =>
      phone.isShown(payload),
    ),
  ).toEqual([false, true, true, true]);
  view.rerender(<Watching threadId={null} />);
  await vi.waitFor(() => expect(known('ana')?.watching).toEqual([]));
  expect(phone.isShown({ threadId: 'a' })).toBe(true);
});

it('lets no calls about the thread on screen pile up while there is no connection', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const watching = vi.spyOn(ana, 'mutation');
  // Counts the watch calls alone: leave sends just the client, and register a token and a
  // platform.
  const calls = () => watching.mock.calls.filter(([, args]) => args && 'threadId' in args).length;
  const answers: ((_: null) => void)[] = [];
  watching.mockImplementation(() => new Promise((resolve) => void answers.push(resolve)));
  render(<Watching threadId="a" />, { wrapper: withBackend(ana) });
  await vi.waitFor(() => expect(calls()).toBe(1));
  // Three beats of 30 seconds pass, but each is skipped while the first call has no answer.
  vi.advanceTimersByTime(90_000);
  expect(calls()).toBe(1);
  answers.forEach((answer) => answer(null));
  // Lets the answer be noted before the next beat, which then sends the second call.
  await Promise.resolve();
  vi.advanceTimersByTime(30_000);
  expect(calls()).toBe(2);
});

it('opens a tapped thread once, as soon as there is a home screen', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  const openThread = vi.fn();
  phone.launchTap = { id: 'launch', payload: { threadId: 'a' } };
  render(<PushSync />, { wrapper: withBackend(ana) });
  // The same tap arrives as the launch tap and through the listener, and once more after the
  // thread has opened. Its id is the same each time, and it opens one thread.
  phone.tap(phone.launchTap);
  phone.tap({ id: 'code', payload: { threadId: 'c', kind: 'code' } });
  // A tap still opens its thread when the home screen comes 7 seconds later. Further down, one
  // that has waited 8.3 seconds opens nothing.
  vi.advanceTimersByTime(7000);
  const leave = setThreadHost({ openThread } as never);
  await vi.advanceTimersByTimeAsync(200);
  phone.tap(phone.launchTap);
  await vi.advanceTimersByTimeAsync(200);
  expect(openThread.mock.calls).toEqual([['a']]);

  leave();
  phone.tap({ id: 'later', payload: { threadId: 'b' } });
  vi.advanceTimersByTime(8300);
  setThreadHost({ openThread } as never)();
  setThreadHost({ openThread } as never);
  await vi.advanceTimersByTimeAsync(1000);
  expect(openThread).toHaveBeenCalledTimes(1);
});
