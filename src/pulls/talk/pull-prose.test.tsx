import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';

import { PullProse } from './pull-prose';

afterEach(cleanup);

const picture = () => screen.getByRole('link').querySelector('img');

it('loads another picture where one has failed', () => {
  const { rerender } = render(<PullProse text="![Before](https://host.example/gone.png)" />);
  fireEvent.error(picture()!);
  expect(picture()).toBeNull();
  expect(screen.getByRole('link').textContent).toBe('Before');

  rerender(<PullProse text="![After](https://host.example/there.png)" />);
  expect(picture()?.src).toBe('https://host.example/there.png');
});
