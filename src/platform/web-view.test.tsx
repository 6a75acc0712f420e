import { render } from '@testing-library/react';
import { expect, it } from 'vitest';

import { pageAddress } from './page-address';
import { WebView } from './web-view';

it('shows another page in a frame of its own, and keeps the one of a page that stays', () => {
  const { container, rerender } = render(<WebView name="Page" uri={pageAddress('<p>One</p>')} />);
  const show = (page: string, scrolls: boolean) => {
    rerender(<WebView name="Page" uri={pageAddress(page)} scrolls={scrolls} />);
    return container.querySelector('iframe');
  };
  const first = show('<p>One</p>', false);
  expect(show('<p>One</p>', true)).toBe(first);
  const second = show('<p>Two</p>', true);
  expect(second).not.toBe(first);
  expect(second?.srcdoc).toContain('<p>Two</p>');
});
