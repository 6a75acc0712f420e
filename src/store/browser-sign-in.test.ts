import { beforeEach, expect, it, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';
import { showAlert } from '@/platform/alert';
import { BlockedWindow } from '@/platform/blocked-window';
import { openSignInPage, raiseSignInPage } from '@/platform/browser-session';

import { leaveOldPage, SIGN_IN_NOT_STARTED, startSignIn } from './browser-sign-in';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => undefined }));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: () => {} }));
vi.mock('@/platform/browser-session', () => ({
  openSignInPage: vi.fn(),
  raiseSignInPage: vi.fn(),
  signInReturnAddress: () => 'korvu://back',
}));

const opened = () => vi.mocked(openSignInPage).mock.calls.map(([url]) => url);
const settle = () => new Promise((resolve) => setTimeout(resolve, 0));
const onFailure = vi.fn();

beforeEach(() => {
  forgetUser();
  vi.resetAllMocks();
});

it('opens one page for two taps, and can be started again once it is closed', async () => {
  let close = (_: boolean) => {};
  vi.mocked(openSignInPage).mockImplementation(() => new Promise((resolve) => (close = resolve)));
  const start = () => startSignIn('app:a', async () => 'https://a.example/in', onFailure);
  start();
  start();
  await settle();
  expect(opened()).toHaveLength(1);
  close(false);
  await settle();
  start();
  await settle();
  expect(opened()).toHaveLength(2);
  expect(onFailure).not.toHaveBeenCalled();
});

it('shows an open page again, and opens another one for a sign-in that was begun anew', async () => {
  vi.mocked(openSignInPage).mockReturnValue(new Promise(() => {}));
  const press = async (url: string) => {
    leaveOldPage('plan:a', url);
    startSignIn('plan:a', async () => url, onFailure);
    await settle();
  };
  await press('https://a.example/first');
  await press('https://a.example/first');
  expect(raiseSignInPage).toHaveBeenCalledOnce();
  await press('https://a.example/second');
  expect(opened()).toEqual(['https://a.example/first', 'https://a.example/second']);
});

it.each([
  ['Open page', 2],
  ['Cancel', 1],
])('has a blocked page opened by another press: %s', async (answer, tries) => {
  vi.mocked(openSignInPage).mockRejectedValueOnce(new BlockedWindow()).mockResolvedValue(true);
  startSignIn('app:a', async () => 'https://a.example/in', onFailure);
  await settle();
  const [, , buttons] = vi.mocked(showAlert).mock.lastCall ?? [];
  buttons?.find(({ text }) => text === answer)?.onPress?.();
  await settle();
  expect(opened()).toHaveLength(tries);
  expect(onFailure).not.toHaveBeenCalled();
});

it('neither opens nor reports a sign-in that another one has replaced', async () => {
  let answer = (_: string) => {};
  startSignIn('app:a', () => new Promise((resolve) => (answer = resolve)), onFailure);
  startSignIn('app:b', async () => 'https://b.example/in', onFailure);
  answer('https://a.example/in');
  await settle();
  expect(opened()).toEqual(['https://b.example/in']);
  expect(onFailure).not.toHaveBeenCalled();
});

it.each(['http://a.example/in', 'https:///in', 'javascript:alert(1)'])('does not open %s', async (url) => {
  startSignIn('app:a', async () => url, onFailure);
  await settle();
  expect(opened()).toEqual([]);
  expect(onFailure).toHaveBeenCalledWith(new Error(SIGN_IN_NOT_STARTED));
});
