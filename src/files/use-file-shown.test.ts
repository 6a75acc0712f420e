import { renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';

import { useFileShown } from './use-file-shown';

afterEach(() => vi.unstubAllGlobals());

const file = { name: 'a.md', type: '', size: 4, url: 'https://x.test/a.md' };

test('a file is read once its sheet has come in, and again for another line', async () => {
  const fetched = vi.fn(async () => new Response('text'));
  vi.stubGlobal('fetch', fetched);
  const { result, rerender } = renderHook(({ landed, line }) => useFileShown({ ...file, line }, landed), {
    initialProps: { landed: false, line: 0 },
  });
  expect([result.current.reading.status, fetched.mock.calls.length]).toEqual(['loading', 0]);
  rerender({ landed: true, line: 0 });
  await waitFor(() => expect(result.current.reading).toMatchObject({ status: 'ready', shown: { markdown: 'text' } }));
  rerender({ landed: true, line: 1 });
  expect(result.current.reading.status).toBe('loading');
  await waitFor(() => expect(result.current.reading).toMatchObject({ shown: { markdown: expect.stringContaining('› 1') } }));
});

test('a server that fails is another matter than a file that can’t be shown', async () => {
  let status = 500;
  vi.stubGlobal('fetch', async () => new Response('', { status }));
  const { result } = renderHook(() => useFileShown({ ...file, name: 'a.csv' }, true));
  await waitFor(() => expect(result.current.reading).toEqual({ status: 'failed' }));
  status = 200;
  result.current.retry();
  await waitFor(() => expect(result.current.reading).toEqual({ status: 'problem', code: 'empty' }));
});
