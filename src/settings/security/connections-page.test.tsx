/*
 * Checks that the connections page opens the other service's sign-in page only if the person is
 * still there when its address arrives. Each case presses "Connect Google", holds back the answer
 * of the mocked account creation, may note a move in between, and then lets the answer through.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { afterEach, expect, it, vi } from 'vitest';

import { noteMove } from '@/app-state/place';
import { SettingsNavProvider } from '@/kit/pages/settings-nav';

import ConnectionsPage from './connections-page';

const page = 'https://accounts.example/sign-in';
/**
 * Hoisted because the mock factories run before the module's own constants exist. One object
 * serves as both `useClerk` and `useUser`, so the page sees the same user through either.
 */
const kit = vi.hoisted(() => {
  const user = { id: 'ana', externalAccounts: [], createExternalAccount: vi.fn(), reload: vi.fn(async () => {}) };
  const social = { google: { enabled: true, strategy: 'oauth_google', name: 'Google' } };
  return { user, __internal_environment: { userSettings: { social } } };
});
vi.mock('@clerk/expo', () => ({
  useClerk: () => kit,
  useUser: () => kit,
  useReverification: () => (action: () => Promise<unknown>) => action(),
}));
/**
 * False stands for a sign-in that wasn't finished, so the page stops after its reload and looks
 * for no connected account.
 */
const openSignInPage = vi.hoisted(() => vi.fn(async () => false));
vi.mock('@/platform/browser-session', () => ({ openSignInPage, signInReturnAddress: () => 'korvu://sso-callback' }));

afterEach(cleanup);

it.each([
  ['opens the page of the other service', false, 1],
  ['opens none in front of whoever has gone on before it was known', true, 0],
])('%s', async (_, isGone, opened) => {
  openSignInPage.mockClear();
  // Replaced by the promise's `resolve`, which lets the test choose when the service answers.
  let answer = (_: unknown) => {};
  kit.user.createExternalAccount.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const nav = { path: ['account/connections'], push: vi.fn(), pop: vi.fn(), replaceTop: vi.fn(), close: vi.fn() };
  render(
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <SettingsNavProvider value={nav}>
        <ConnectionsPage />
      </SettingsNavProvider>
    </SafeAreaInsetsContext>,
  );
  fireEvent.click(screen.getByText('Connect Google'));
  // Has to come after the press and before the answer: the page remembers its place at the press
  // and compares once the answer is in.
  if (isGone) noteMove();
  await act(async () => answer({ verification: { externalVerificationRedirectURL: page } }));
  expect(openSignInPage).toHaveBeenCalledTimes(opened);
});
