import { expect, it, test } from 'vitest';

import { pageTitle, sandboxedPage } from './sandboxed-page';

const frameOf = (html: string) => new DOMParser().parseFromString(html, 'text/html').querySelector('iframe')!;

it('puts the page into a frame of its own, without what began it', () => {
  const frame = frameOf(sandboxedPage('\ufeff<!DOCTYPE html PUBLIC "x"><p title="a&amp;b">Hi</p>', { head: '<b>', theme: 'dark' }));
  expect(frame.getAttribute('sandbox')).toBe('allow-scripts');
  const page = frame.getAttribute('srcdoc')!;
  expect(page).toMatch(/<b><p title="a&amp;b">Hi<\/p>$/);
  expect(page.match(/<!doctype/gi)).toHaveLength(1);
  expect(page).toContain("default-src 'none'");
});

test.each([
  [200, 120],
  [-5, 0],
  [Number.NaN, 0],
  [undefined, 0],
])('an inset of %s at the bottom is %s', (bottom, inset) => {
  expect(sandboxedPage('', { bottom })).toContain(`max(${inset}px,env(safe-area-inset-bottom))`);
});

test.each([
  ['<title>\n A &AMP;  B </title>', 'A & B'],
  ['<title></title><title lang="en">B</title>', 'B'],
  [`<title>${'x'.repeat(501)}</title>`, 'a.html'],
  ['<title>a<b></title>', 'a.html'],
  [`<title>${'x'.repeat(200)}</title>`, 'x'.repeat(120)],
])('the title of %j', (html, title) => expect(pageTitle(html, 'a.html')).toBe(title));
