import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';
import type { LiveActivity, WidgetKit } from '@/platform/widgets';

import { createActivityController, type ActivityController } from './activity-controller';
import { followWork, forgetActivity, startActivity } from './live-activity';
import { iconWants, readWorkingState, type WorkingProps } from './working-state';

class FakeActivity implements LiveActivity<WorkingProps> {
  updates: WorkingProps[] = [];
  listener: (event: { pushToken: string }) => void = () => {};

  constructor(readonly id: string) {}
  getId = () => this.id;
  getPushToken = async () => `token-${this.id}`;
  async update(props: WorkingProps) {
    this.updates.push(props);
  }
  async end() {
    phone.showing = phone.showing.filter((activity) => activity !== this);
  }
  addPushTokenListener(listener: (event: { pushToken: string }) => void) {
    this.listener = listener;
    return { remove: () => (this.listener = () => {}) };
  }
}

/** An iPhone that the test drives. */
const phone = vi.hoisted(() => ({
  showing: [] as FakeActivity[],
  state: 'active',
  onState: (_: string) => {},
  startToken: (_: { activityPushToStartToken: string }) => {},
  iconsChanged: () => {},
  wanted: [] as object[],
}));

vi.mock('@/foundation/app-identity', () => ({ appLink: 'korvu://', iosAppId: 'app.korvu' }));
vi.mock('@/platform/capabilities', () => ({ hasWidgets: () => true, hasSkia: () => false }));
vi.mock('@/platform/app-state', () => ({
  appState: {
    get: () => phone.state,
    subscribe(listener: (state: string) => void) {
      phone.onState = listener;
      return () => (phone.onState = () => {});
    },
  },
}));
vi.mock('@/platform/widgets', () => ({
  loadWidgetKit: () =>
    ({
      widgetsDirectory: null,
      createLiveActivity: () => ({
        start(props: WorkingProps) {
          const activity = new FakeActivity(`started-${phone.showing.length}`);
          activity.updates.push(props);
          phone.showing.push(activity);
          return activity;
        },
        getInstances: () => [...phone.showing],
      }),
      addPushToStartTokenListener(listener: typeof phone.startToken) {
        phone.startToken = listener;
        return { remove: () => (phone.startToken = () => {}) };
      },
      addUserInteractionListener: () => ({ remove() {} }),
    }) as unknown as WidgetKit,
}));
vi.mock('./icon-files', () => ({
  startIconFiles: (_folder: unknown, _client: unknown, onChange: () => void) => {
    phone.iconsChanged = onChange;
    return { folder: 'file:///icons/', want: (wants: object[]) => phone.wanted.push(...wants), stop() {} };
  },
}));

const client = { mutation: vi.fn() };
const registrations = () => client.mutation.mock.calls.map(([, args]) => args);
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const working = (props: object = {}) =>
  readWorkingState({ showing: true, props: { rows: [{ kind: 'code' }], working: 1, ...props } });

let controller: ActivityController | null = null;

beforeEach(() => {
  vi.useFakeTimers();
  client.mutation.mockReset().mockResolvedValue(null);
  Object.assign(phone, { showing: [], state: 'active', wanted: [] });
});
afterEach(() => {
  controller?.dispose();
  vi.useRealTimers();
});

it('keeps one activity of those that an earlier run has left, and tells the backend its token once', async () => {
  phone.showing = [new FakeActivity('a'), new FakeActivity('b')];
  const [kept] = phone.showing;
  controller = createActivityController(client);
  for (let count = 0; count < 10; count += 1) phone.startToken({ activityPushToStartToken: `start-${count}` });
  await wait(499);
  expect(phone.showing).toEqual([kept]);
  expect(registrations()).toEqual([]);
  await wait(1);
  expect(registrations()).toMatchObject([
    {
      app: 'app.korvu',
      startToken: 'start-9',
      activity: { id: 'a', token: 'token-a' },
      open: true,
      icons: 'file:///icons/',
    },
  ]);
});

it('changes the activity for news only, also for a new picture', async () => {
  controller = createActivityController(client);
  for (let count = 0; count < 10; count += 1) controller!.follow(working());
  const [activity] = phone.showing;
  expect(activity?.updates).toHaveLength(1);
  controller!.follow(working({ working: 2 }));
  phone.iconsChanged();
  expect(activity?.updates.map((props) => props.working)).toEqual([1, 2, 2]);
  controller!.follow(readWorkingState({ showing: true, props: { rows: [{ kind: 'voice' }], working: 1 } }));
  expect(phone.showing).toEqual([]);
});

it('starts nothing behind another app, or without work', async () => {
  phone.state = 'background';
  controller = createActivityController(client);
  controller!.follow(working());
  expect(phone.showing).toEqual([]);

  phone.onState('active');
  expect(phone.showing).toHaveLength(1);
  await wait(500);
  phone.onState('background');
  await wait(500);
  expect(registrations().map(({ open }) => open)).toEqual([true, false]);
  expect(phone.showing).toHaveLength(1);

  controller!.follow(readWorkingState({ showing: false, props: null }));
  phone.onState('active');
  controller!.follow(working({ working: 0, asking: 0 }));
  expect(phone.showing).toEqual([]);
});

it('registers without the field that an older backend refuses', async () => {
  client.mutation.mockRejectedValueOnce(new Error('Object contains extra field `icons` that is not in the validator.'));
  controller = createActivityController(client);
  await wait(500);
  expect(registrations()).toHaveLength(1);
  await wait(500);
  expect(registrations().map((registration) => 'icons' in registration)).toEqual([true, false]);
});

it('leaves nothing on the phone of who signs out, and does not register it again', async () => {
  const stop = startActivity(client);
  followWork(working());
  await wait(1000);
  client.mutation.mockReset().mockReturnValue(new Promise(() => {}));
  const left = vi.fn();
  void forgetActivity(client).then(left);
  followWork(readWorkingState({ showing: false, props: null }));
  await wait(3999);
  expect(phone.showing).toEqual([]);
  expect(left).not.toHaveBeenCalled();
  await wait(1);
  // Offline nobody waits longer for the backend.
  expect(left).toHaveBeenCalled();
  expect(registrations()).toEqual([{ phone: expect.any(String) }]);
  stop();
});

it('leaves nothing on the phone of whose session has ended by itself', () => {
  const stop = startActivity(client);
  followWork(working());
  expect(phone.showing).toHaveLength(1);
  forgetUser();
  expect(phone.showing).toEqual([]);
  stop();
});

it.each(['../../Library/x', '.hidden', 'a/b', 'a\\b', 'a%2Fb', 'a?b', 'a#b', 'a\nb', ''])(
  'makes no file of the key %j',
  (icon) => {
    const tiles = [icon, 'project:1'].map((key) => ({ icon: key, from: { computer: 'c', project: 'p' } }));
    expect(iconWants({ tiles })).toEqual([{ key: 'project:1', computer: 'c', project: 'p' }]);
  },
);
