import { expect, it, test, vi } from 'vitest';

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

it('brings back a page that has left its frame, without its scripts unless somebody pressed something', () => {
  const postMessage = vi.fn();
  vi.stubGlobal('ReactNativeWebView', { postMessage });
  const [, script = ''] = /<script>(.*?)<\/script>/s.exec(sandboxedPage('', { key: 'key' }))!;
  window.eval(script);
  const leave = (isActive: boolean) => {
    document.body.innerHTML = '<iframe sandbox="allow-scripts"></iframe>';
    const left = document.querySelector('iframe');
    vi.stubGlobal('navigator', { userActivation: { isActive } });
    const blocked = { effectiveDirective: 'frame-src', blockedURI: 'https://a.example' };
    window.dispatchEvent(Object.assign(new Event('securitypolicyviolation'), blocked));
    const frame = document.querySelector('iframe')!;
    return [frame !== left, frame.getAttribute('sandbox'), postMessage.mock.lastCall?.[0]];
  };
  expect(leave(true)).toEqual([true, 'allow-scripts', 'key{"href":"https://a.example","pressed":true}']);
  expect(leave(false)).toEqual([true, '', 'key{"href":"https://a.example","pressed":false}']);
  vi.unstubAllGlobals();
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
