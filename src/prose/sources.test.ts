/*
 * Checks which site stands for an address, for icons and for lists of sources, and which steps
 * have sources to show.
 */
import { expect, test } from 'vitest';

import { faviconHost, hostOf, hostsOf, stepSources } from './sources';

// Numeric hosts, names without a dot, private endings and addresses with a user name give null.
test.each([
  ['https://www.Example.com/page', 'example.com'],
  ['HTTP://EXAMPLE.COM./', 'example.com'],
  ['https://example.com:8080/', 'example.com'],
  ['https://10.0.0.1:80/', null],
  ['https://[::1]/', null],
  ['https://localhost/', null],
  ['https://printer.local/', null],
  ['https://hidden.onion/', null],
  ['https://ana@example.com/', null],
  ['mailto:ana@example.com', null],
  ['docs/page.md', null],
  ['https://', null],
])('the icon of %s is that of %s', (href, host) => {
  expect(faviconHost(href)).toBe(host);
});

test('sources are known by their sites', () => {
  const items = ['https://www.a.org/1', 'https://a.org/2', 'not an address'].map((url) => ({ url }));
  expect(hostsOf(items)).toEqual(['a.org', 'not an address']);
  expect(hostOf('a.org')).toBe('a.org');
  expect(stepSources({ kind: 'search', query: 'q', items })).toEqual({ title: 'Sources', query: 'q', items });
  expect(stepSources({ kind: 'fetch', items })).toEqual({ title: 'Pages', items });
  expect(stepSources({ kind: 'search', items: [] })).toBeNull();
  expect(stepSources({ kind: 'run', items })).toBeNull();
});
