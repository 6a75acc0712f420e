import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { useDeliveredPage } from './use-delivered-page';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('reads a page that could not be had at first', async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  let isOnline = false;
  vi.stubGlobal('fetch', async () => (isOnline ? new Response('<title>Tides</title>') : Promise.reject(new TypeError('Offline'))));
  const file = { name: 'tides.html', type: 'text/html', url: 'https://a.b/tides.html', size: 20 };
  const { result } = renderHook(() => useDeliveredPage(file, true));
  await act(() => vi.advanceTimersByTimeAsync(0));
  expect(result.current).toEqual({ status: 'unshown' });
  isOnline = true;
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(result.current).toMatchObject({ status: 'ready', page: { title: 'Tides' } });
});
