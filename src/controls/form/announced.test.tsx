import { cleanup, render } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { PageHeardContext } from '@/foundation/visibility';

import { useAnnounced } from './announced';

const said = vi.hoisted(() => vi.fn());
vi.mock('@/platform/read-out', () => ({ sayAloud: said }));
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

function Notice({ text }: { text?: string }) {
  useAnnounced(text, 'urgent');
  return null;
}

it('says each text once, and only to who is on its page', () => {
  const page = (isHeard: boolean, text?: string) => (
    <PageHeardContext value={isHeard}>
      <Notice text={text} />
    </PageHeardContext>
  );
  const { rerender } = render(<></>);
  const show = (isHeard: boolean, text?: string) => {
    rerender(page(isHeard, text));
    vi.advanceTimersByTime(1000);
  };
  show(false, 'Not saved');
  expect(said).not.toHaveBeenCalled();
  rerender(page(true, 'Failed'));
  for (const isHeard of [true, false, true]) show(isHeard, 'Not saved');
  expect(said.mock.calls).toEqual([['Not saved', 'urgent']]);
  // It went away, and came again.
  show(true);
  show(true, 'Not saved');
  expect(said).toHaveBeenCalledTimes(2);
});
