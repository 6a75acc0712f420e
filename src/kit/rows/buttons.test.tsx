import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { RowButton } from './buttons';

it('does not take back with the second tap of two what the first has done', () => {
  vi.useFakeTimers();
  const [connect, disconnect] = [vi.fn(), vi.fn()];
  const { rerender } = render(<RowButton label="Connect" onPress={connect} />);
  fireEvent.click(screen.getByRole('button'));
  rerender(<RowButton label="Disconnect" onPress={disconnect} />);
  vi.advanceTimersByTime(200);
  fireEvent.click(screen.getByRole('button'));
  expect([connect, disconnect].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  vi.advanceTimersByTime(800);
  fireEvent.click(screen.getByRole('button'));
  expect(disconnect).toHaveBeenCalledOnce();
  vi.useRealTimers();
});
