import { afterEach, expect, it, vi } from 'vitest';

import { links } from '@/platform/links';

import { openLink } from './open-link';

afterEach(() => vi.restoreAllMocks());

it.each([
  [' https://a.b/c \n', 'https://a.b/c'],
  ['MAILTO:a@b.c', 'MAILTO:a@b.c'],
  ['javascript:alert(1)', undefined],
  ['ftp://a.b', undefined],
  ['httpsx://a.b', undefined],
  ['/path', undefined],
])('opens %j as %j', (url, opened) => {
  const open = vi.spyOn(links, 'open').mockResolvedValue(undefined);
  openLink(url);
  expect(open.mock.calls).toEqual(opened ? [[opened]] : []);
});

it('says so when no app can open the link', async () => {
  vi.spyOn(links, 'open').mockRejectedValue(new Error('none'));
  openLink('tel:123');
  const dialog = await vi.waitUntil(() => document.querySelector('dialog'));
  expect(dialog.textContent).toContain("Couldn't open the link");
  dialog.querySelector('button')!.click();
});
