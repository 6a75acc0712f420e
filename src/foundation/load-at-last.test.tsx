import { act, render } from '@testing-library/react';
import { lazy, Suspense } from 'react';
import { expect, it, vi } from 'vitest';

import { loadAtLast } from './load-at-last';

it('leaves what is around it in place while its code can not be fetched', async () => {
  vi.useFakeTimers();
  const load = vi.fn().mockRejectedValueOnce(new Error('Failed to fetch')).mockResolvedValue({ default: () => 'there' });
  const Page = lazy(() => loadAtLast(load));
  const { container } = render(<>around <Suspense><Page /></Suspense></>);
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(container.textContent).toBe('around ');
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(container.textContent).toBe('around there');
  vi.useRealTimers();
});
