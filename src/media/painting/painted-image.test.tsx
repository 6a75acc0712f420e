/*
 * Checks that both images of a locked thread stay in memory, and that a failed load isn't held
 * against the next address. The mocked image is a button that shows its cache policy as text and
 * reports an error when clicked.
 */
import { fireEvent, render } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { MessageMeasuresContext } from '../message-measures';
import { PaintFocus } from './paint-focus';
import { PaintedImage } from './painted-image';

interface ImageProps {
  cachePolicy: string;
  onError: () => void;
}

vi.mock('expo-image', () => ({
  Image: ({ cachePolicy, onError }: ImageProps) => <button onClick={onError}>{cachePolicy}</button>,
}));

const nothing = () => {};

it('keeps a picture of a locked thread out of files, and its haze too', () => {
  const { getAllByRole } = render(
    <MessageMeasuresContext value={{ report: null, offDisk: true }}>
      <PaintFocus src="https://a.b/c.png" label="" focuses revealing={false} onReady={nothing} onError={nothing} />
    </MessageMeasuresContext>,
  );
  // Two entries are expected, the picture and its haze. The haze sits in an `aria-hidden` view, so
  // the query finds it only with `hidden`.
  expect(getAllByRole('button', { hidden: true }).map(({ textContent }) => textContent)).toEqual(['memory', 'memory']);
});

it('tries again once a picture that did not load has another address', () => {
  const { getByRole, queryByText, rerender } = render(<PaintedImage src="https://a.b/old.png" label="" />);
  fireEvent.click(getByRole('button'));
  expect(queryByText('Couldn’t load this image')).toBeTruthy();
  rerender(<PaintedImage src="https://a.b/new.png" label="" />);
  expect(queryByText('Couldn’t load this image')).toBeNull();
});
