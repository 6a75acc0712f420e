/*
 * Checks that pictures in a host's prose are fetched only once pressed, and that a failed one
 * doesn't spoil its successor.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';

import { PullProse } from './pull-prose';

afterEach(cleanup);

/**
 * Looked up anew at each call, and null while the link holds no `img`.
 */
const picture = () => screen.getByRole('link').querySelector('img');
const show = (name: RegExp) => fireEvent.click(screen.getByRole('button', { name }));

it('loads another picture where one has failed', () => {
  const { rerender } = render(<PullProse text="![Before](https://host.example/gone.png)" />);
  show(/Before/);
  // After the error the `img` is gone and the alt text stands in the link.
  fireEvent.error(picture()!);
  expect(picture()).toBeNull();
  expect(screen.getByRole('link').textContent).toBe('Before');

  rerender(<PullProse text="![After](https://host.example/there.png)" />);
  show(/After/);
  expect(picture()?.src).toBe('https://host.example/there.png');
});

// Plain, linked, as HTML, in a quote and in a list: the last two reach the screen as blocks, not
// as picture pieces.
it.each([
  '![Spy](https://spy.example/1.png)',
  '[![Spy](https://spy.example/1.png)](https://spy.example)',
  '<img alt="Spy" src="https://spy.example/1.png">',
  '> ![Spy](https://spy.example/1.png)',
  '- ![Spy](https://spy.example/1.png)',
])('fetches no picture before it is pressed: %s', (text) => {
  const { container } = render(<PullProse text={text} />);
  const fetched = () => [...container.querySelectorAll('img')].map(({ src }) => src);
  expect(fetched()).toEqual([]);
  show(/^Show picture: Spy/);
  expect(fetched()).toEqual(['https://spy.example/1.png']);
});
