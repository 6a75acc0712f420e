/*
 * Checks that prefs read their start value once, change in memory at once and reach the store only
 * when a timer runs. The tests therefore hold the clock still and run the timers by hand between a
 * change and a look at the store. Later ones load the modules anew to stand for another run of the
 * app, or send a storage event for another tab.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { secureStore } from '@/platform/secure-store';

import { forgetUser } from './forget-user';
import { createBoolPref, createJsonPref, createPref, personal } from './prefs';

const isReplyEnter = (text: string): text is 'steer' | 'queue' => text === 'steer' || text === 'queue';

const frost = () =>
  createJsonPref('frost', 0.85, (stored) =>
    typeof stored === 'number' ? Math.min(1, Math.max(0, stored)) : null,
  );

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

describe('the start value', () => {
  // Each row gives a function, not a pref, as a pref reads the store on creation and the mock must
  // be there first. 1.7 is clamped to 1; "much" in quotes is good JSON but no number, so 0.85
  // stays.
  it.each([
    ['a valid text', () => createPref('p', 'steer', isReplyEnter), 'queue', 'queue'],
    ['an invalid text', () => createPref('p', 'steer', isReplyEnter), 'send', 'steer'],
    ['"0"', () => createBoolPref('p', true), '0', false],
    ['a text that is no flag', () => createBoolPref('p', true), '{"rows":[]}', true],
    ['a value to repair', frost, '1.7', 1],
    ['a value to refuse', frost, '"much"', 0.85],
    ['a text that is not JSON', frost, '{', 0.85],
    ['nothing', frost, null, 0.85],
  ])('reads %s', (_, create, stored, expected) => {
    vi.spyOn(secureStore, 'get').mockReturnValue(stored);
    expect(create().get()).toBe(expected);
  });

  it('is the default when the store cannot be read', () => {
    vi.spyOn(secureStore, 'get').mockImplementation(() => {
      throw new Error('locked');
    });
    expect(createBoolPref('p', true).get()).toBe(true);
  });
});

it('changes at once, is written a turn later and comes back at the next start', () => {
  const pref = createPref('reply-enter', 'steer', isReplyEnter);
  const listener = vi.fn();
  pref.subscribe(listener);

  pref.set('steer');
  // Setting the value it already has returns before a write is scheduled.
  expect(vi.getTimerCount()).toBe(0);
  pref.set('queue');
  expect(pref.get()).toBe('queue');
  expect(listener).toHaveBeenCalledTimes(1);
  expect(secureStore.get('reply-enter')).toBeNull();

  vi.runAllTimers();
  expect(createPref('reply-enter', 'steer', isReplyEnter).get()).toBe('queue');
});

it('writes last what a listener sets in answer to a change', () => {
  const pref = createBoolPref('p', false);
  // The write of true is already scheduled when this listener sets false, so false is written
  // second and "0" remains.
  pref.subscribe(() => pref.set(false));
  pref.set(true);
  vi.runAllTimers();
  expect([pref.get(), secureStore.get('p')]).toEqual([false, '0']);
});

it('keeps the value in memory when it cannot be written', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const pref = createJsonPref<unknown>('broken', null, (stored) => stored);
  // JSON.stringify gives undefined here, so the codec throws inside the timer, which warns and
  // leaves the store empty.
  pref.set(undefined);
  vi.runAllTimers();
  expect(pref.get()).toBeUndefined();
  expect(secureStore.get('broken')).toBeNull();
  expect(warn).toHaveBeenCalledWith('Couldn\'t remember "broken" on this device.', expect.any(Error));
});

it('forgets what the person chose when they leave, also on screens that were not opened since', async () => {
  const pref = personal(createPref('model', 'auto', () => true));
  pref.set('fast');
  vi.runAllTimers();
  // Only the stored list of personal keys still names "model" for the new modules; their own set
  // of loaded keys starts empty.
  vi.resetModules();
  // The next run of the app, in which nothing has created that pref.
  const next = await import('./prefs');
  const other = next.personal(next.createBoolPref('hidden', false));
  const phone = next.createBoolPref('phone', false);
  other.set(true);
  phone.set(true);
  vi.runAllTimers();
  (await import('./forget-user')).forgetUser();
  vi.runAllTimers();
  expect([secureStore.get('model'), other.get(), phone.get()]).toEqual([null, false, true]);

  // The first modules still hold this pref, so their own forgetUser resets it in memory, with no
  // timer run.
  pref.set('slow');
  forgetUser();
  expect(pref.get()).toBe('auto');
});

it('takes over what another tab of the browser sets, but not the choices of the person there', () => {
  const phone = createBoolPref('phone', false);
  const model = personal(createPref('model', 'auto', () => true));
  for (const [name, text] of [['phone', '1'], ['model', 'fast']] as const) {
    secureStore.set(name, text);
    // Browsers send this event only to other tabs, so it is sent by hand.
    dispatchEvent(new StorageEvent('storage', { key: `korvu.secure.${name}` }));
  }
  expect([phone.get(), model.get()]).toEqual([true, 'auto']);
});
