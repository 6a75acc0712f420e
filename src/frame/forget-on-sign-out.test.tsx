import { renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import { dataOwner, forgetOnSignOut, noteDataOwner } from '@/foundation/forget-user';

import { useForgetOnSignOut } from './forget-on-sign-out';

const session = vi.hoisted(() => ({ isLoaded: false, userId: undefined as string | null | undefined }));
vi.mock('@clerk/expo', () => ({ useAuth: () => session }));
const reloadScript = vi.hoisted(() => vi.fn());
vi.mock('@/platform/reload', () => ({ reloadScript }));

const forget = vi.fn();
forgetOnSignOut('test', forget);

/** Starts the app, whose sign-in kit then tells of one person after the other. */
const start = (...users: (string | null | undefined)[]) => {
  Object.assign(session, { isLoaded: false, userId: undefined });
  const { rerender, unmount } = renderHook(useForgetOnSignOut);
  for (const userId of users) {
    Object.assign(session, { isLoaded: userId !== undefined, userId });
    rerender();
  }
  unmount();
};

beforeEach(() => {
  start(null);
  forget.mockClear();
});

it.each([
  ['nothing when a person signs in', [null, 'ana'], 0],
  ['nothing while the kit looks who is there', ['ana', undefined, 'ana'], 0],
  ['a person who signs out, once', ['ana', undefined, null, null], 1],
  ['a person whose place another takes', ['ana', 'ben'], 1],
])('forgets %s', (_, users, times) => {
  start(...users);
  expect(forget).toHaveBeenCalledTimes(times);
  expect(dataOwner()).toBe(users.at(-1));
});

it.each([
  ['ana', 0],
  ['ben', 1],
  [null, 1],
])('at a start with the data of "ana" and %s signed in', (userId, times) => {
  noteDataOwner('ana');
  start(userId);
  expect(forget).toHaveBeenCalledTimes(times);
  expect(dataOwner()).toBe(userId);
});

it.each([
  ['forgets a person whom another tab has signed out', null, 1, 0],
  ['begins anew when somebody else has signed in in another tab', 'ben', 0, 1],
])('%s', (_, next, forgotten, reloads) => {
  reloadScript.mockClear();
  Object.assign(session, { isLoaded: true, userId: 'ana' });
  const { rerender, unmount } = renderHook(useForgetOnSignOut);
  noteDataOwner(next ?? '');
  session.userId = next;
  rerender();
  expect(forget).toHaveBeenCalledTimes(forgotten);
  expect(reloadScript).toHaveBeenCalledTimes(reloads);
  unmount();
});

it.each([
  ['anew when somebody else has signed in since', 'ben', 1],
  ['anew when its person has left since', '', 1],
  ['as it was when they are still there', 'ana', 0],
])('shows a page that the browser had kept %s', (_, owner, times) => {
  reloadScript.mockClear();
  Object.assign(session, { isLoaded: true, userId: 'ana' });
  const { unmount } = renderHook(useForgetOnSignOut);
  noteDataOwner(owner);
  window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: false }));
  expect(reloadScript).not.toHaveBeenCalled();
  window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }));
  expect(reloadScript).toHaveBeenCalledTimes(times);
  unmount();
});
