import { ClerkAPIResponseError } from '@clerk/shared/error';
import { renderHook } from '@testing-library/react';
import { useConvexAuth, type ConvexReactClient } from 'convex/react';
import { ConvexProviderWithClerk } from 'convex/react-clerk';
import type { PropsWithChildren } from 'react';
import { afterEach, expect, it, vi } from 'vitest';

import { useSharedTokenAuth } from './shared-token-auth';

const session = vi.hoisted(() => ({ current: {} }));
vi.mock('@clerk/expo', () => ({ useAuth: () => ({ ...session.current }) }));

afterEach(() => vi.useRealTimers());

it('changes the token getter with the session only, and nothing else of it', () => {
  const getToken = async () => null;
  session.current = { getToken, sessionId: 's1', isSignedIn: true, sessionClaims: { aud: 'convex' } };
  const { result, rerender } = renderHook(useSharedTokenAuth);
  const first = result.current;
  expect(first).toMatchObject({ sessionId: 's1', isSignedIn: true, sessionClaims: { aud: 'convex' } });

  rerender();
  expect(result.current.getToken).toBe(first.getToken);
  session.current = { ...session.current, sessionId: 's2' };
  rerender();
  expect(result.current.getToken).not.toBe(first.getToken);
});

it('waits for the network, and fails when the sign-in service refuses', async () => {
  vi.useFakeTimers();
  const getToken = vi.fn().mockRejectedValueOnce(new TypeError('Network request failed')).mockResolvedValueOnce('t');
  session.current = { getToken, sessionId: 's1' };
  const { result } = renderHook(useSharedTokenAuth);

  const token = result.current.getToken({ skipCache: true });
  await vi.runAllTimersAsync();
  expect(await token).toBe('t');

  getToken.mockRejectedValue(new ClerkAPIResponseError('gone', { data: [], status: 401 }));
  await expect(result.current.getToken({ skipCache: true })).rejects.toThrow('gone');
});

it('is no longer signed out while the backend confirms a new session', () => {
  const client = { setAuth() {}, clearAuth() {} } as unknown as ConvexReactClient;
  const wrapper = ({ children }: PropsWithChildren) => (
    <ConvexProviderWithClerk client={client} useAuth={useSharedTokenAuth}>
      {children}
    </ConvexProviderWithClerk>
  );
  const getToken = async () => null;
  session.current = { getToken, isLoaded: true, isSignedIn: false, sessionId: null };
  const { result, rerender } = renderHook(useConvexAuth, { wrapper });
  expect(result.current).toMatchObject({ isLoading: false, isAuthenticated: false });

  session.current = { getToken, isLoaded: true, isSignedIn: true, sessionId: 's1' };
  rerender();
  expect(result.current).toMatchObject({ isLoading: true, isAuthenticated: false });
});
