import { act, render } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { activeJob, requestHighlight } from '@/prose/highlight-jobs';

import { HighlightHost } from './highlight-host';

const line = vi.hoisted(() => ({ arrive: () => {} }));

/** A page that only answers for Go. Its code arrives late. */
vi.mock('@/prose/highlighter-page', async () => {
  await new Promise<void>((resolve) => (line.arrive = resolve));
  const { useEffect } = await import('react');
  return {
    default: function Page({ job, onAnswer }: { job: { id: number; lang: string } | null; onAnswer: (...answer: unknown[]) => void }) {
      useEffect(() => {
        if (job?.lang === 'go') onAnswer(job.id, [[1, 'red']]);
      }, [job, onAnswer]);
      return <i data-page />;
    },
  };
});

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

test('the page is there while there is code to colour, and one that never answers holds up the queue for 10 seconds from then on', async () => {
  const { container } = render(<HighlightHost />);
  const page = () => container.querySelector('[data-page]');
  expect(page()).toBeNull();

  const [stuck, next] = [vi.fn(), vi.fn()];
  act(() => {
    requestHighlight({ text: 'a', lang: 'cobol', scheme: 'dark' }, stuck);
    requestHighlight({ text: 'a', lang: 'go', scheme: 'dark' }, next);
  });
  await pass(60_000);
  expect(stuck).not.toHaveBeenCalled();
  line.arrive();
  await act(() => vi.dynamicImportSettled());
  await pass(9_999);
  const first = page();
  expect(first).not.toBeNull();
  expect(stuck).not.toHaveBeenCalled();
  await pass(1);
  expect(stuck).toHaveBeenCalledWith(null);
  expect(next).toHaveBeenCalledWith([[1, 'red']]);
  expect(activeJob.get()).toBeNull();
  expect(page()).not.toBe(first);

  await pass(29_999);
  expect(page()).not.toBeNull();
  await pass(1);
  expect(page()).toBeNull();
});
