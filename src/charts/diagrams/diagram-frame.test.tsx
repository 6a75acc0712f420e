/*
 * Checks that the time limit for starting the page begins only when its module has arrived, with a
 * mocked import that the test lets through by hand.
 */
import { act, render } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { DiagramFrame } from './diagram-frame';
import type { DiagramLook } from './look';

/**
 * Hoisted because vi.mock is lifted above the rest. The mock puts the promise's resolver in arrive
 * once the import begins.
 */
const line = vi.hoisted(() => ({ arrive: () => {} }));
vi.mock('./page/diagram-page', async () => {
  await new Promise<void>((resolve) => (line.arrive = resolve));
  return { default: () => null };
});

it('gives the drawing engine ten seconds to start, not its way over a slow line', async () => {
  vi.useFakeTimers();
  const onFailed = vi.fn();
  const nothing = () => {};
  render(
    <DiagramFrame source="" look={{ id: 'a' } as DiagramLook} drawing={null} mode="card" attempt={0} wantsPoster={false} handle={{ current: null }} onDrawn={nothing} onShown={nothing} onFailed={onFailed} />,
  );
  // Six times the limit passes here, but the import is pending, so Suspense has not mounted the
  // deadline yet.
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(onFailed).not.toHaveBeenCalled();
  line.arrive();
  await act(() => vi.dynamicImportSettled());
  await act(() => vi.advanceTimersByTimeAsync(10_000));
  expect(onFailed).toHaveBeenCalledWith('load');
  vi.useRealTimers();
});
