import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { Avatar } from './avatar';
import { Notice } from './notice';

// The image library needs a running app.
vi.mock('expo-image', () => ({ Image: () => null }));

vi.mock('@/foundation/backend/use-late-words', () => ({ useLateWords: () => null }));

afterEach(cleanup);

it('offers another try only beside a message', () => {
  const retry = vi.fn();
  const { rerender } = render(<Notice retry={retry} />);
  expect([screen.queryByRole('progressbar') !== null, screen.queryByRole('button')]).toEqual([true, null]);
  rerender(<Notice text="Couldn't load" retry={retry} />);
  expect(screen.queryByRole('progressbar')).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'Try again' }));
  expect(retry).toHaveBeenCalledOnce();
  rerender(<Notice text="Nothing here" />);
  expect(screen.queryByRole('button')).toBeNull();
});

it.each([
  [{ login: 'élise' }, 'É'],
  [{ login: '' }, '?'],
  [null, '?'],
])('stands for %j without a picture', (actor, initial) => {
  expect(render(<Avatar actor={actor} />).container.textContent).toBe(initial);
});
