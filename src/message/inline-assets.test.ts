/*
 * Runs inlineAssets, and withHtmlAssets on its own, without a network. The asset helper stores a
 * body under an address, the stubbed fetch serves it from files and notes the address in asked,
 * and the tests compare the page that comes out. Both stores are shared by all tests here, so they
 * are emptied after each one.
 */
import { afterEach, expect, it, vi } from 'vitest';

import { withHtmlAssets } from './html-assets';
import { inlineAssets } from './inline-assets';

const files = new Map<string, string>();
const asked: string[] = [];
vi.stubGlobal('fetch', async (url: string, { credentials }: RequestInit) => {
  asked.push(url);
  // A mismatch throws within download, which catches it, so it would show as a reference left in
  // place.
  expect(credentials).toBe('omit');
  const body = files.get(url);
  return new Response(body, { status: body === undefined ? 404 : 200 });
});
afterEach(() => {
  files.clear();
  asked.length = 0;
});

/**
 * The address equals the relative path. A size other than the body's length makes an asset whose
 * download doesn't match what was announced.
 */
function asset(relative: string, body: string, size = body.length) {
  files.set(relative, body);
  return { relative, url: relative, size };
}
const inline = (html: string, ...assets: ReturnType<typeof asset>[]) =>
  inlineAssets(html, assets, new AbortController().signal);

it('finds the files that a page of the sandbox needs', () => {
  const file = (path: string) => ({ name: path.split(/[\\/]/).at(-1)!, path, url: path, size: 1 });
  const [page, ...others] = withHtmlAssets(
    ['site\\index.HTML', 'site/a.css', 'site/img/b.png', 'site/../c.js', 'site/notes.txt'].map(file),
  );
  // Backslashes count as slashes, so the folder is site/. The path with .. and the text file are
  // left out.
  expect(page?.assets?.map(({ relative }) => relative)).toEqual(['a.css', 'img/b.png']);
  expect(others.every((other) => !('assets' in other))).toBe(true);
});

// Each row is a page, a file's name, its body and the page expected. The body with $& must arrive
// unchanged, which holds because a function gives the replacement.
it.each([
  [`<link rel="x" href = './a.css?v=1'>`, 'a.css', 'b{}', '<style>b{}</style>'],
  [`<link href="a.css" media="print" onload="this.media='all'">`, 'a.css', 'b{}', `<style media="print" onload="this.media='all'">b{}</style>`],
  ['<script src="a.js"> </script>', 'a.js', "x='$&'", "<script>x='$&'</script>"],
  ['<script defer src="a.js"></script>', 'a.js', 'x="%"', '<script defer src="data:text/javascript;charset=utf-8,x%3D%22%25%22"></script>'],
  ['<script type="module" src="a.js"></script>', 'a.js', 'x', '<script type="module">x</script>'],
  ['<script src="a.js"></script>', 'a.js', 'x="</SCRIPT>"', '<script>x="<\\/SCRIPT>"</script>'],
  [
    '<img src="A.PNG"> <img data-x="a.png">',
    'a.png',
    'png',
    '<img src="data:image/png;base64,cG5n"> <img data-x="a.png">',
  ],
])('writes into %s its file', async (html, name, body, page) => {
  expect(await inline(html, asset(name, body))).toBe(page);
});

it('leaves what it can’t have, and never asks for what has no place', async () => {
  const page = '<img src="a.png"><img src="big.png"><img src="lost.png"><img src="short.png">';
  const assets = [
    asset('big.png', 'x', 3_000_000),
    asset('unused.png', 'x'),
    asset('short.png', 'x', 5),
    asset('a.png', 'x'),
  ];
  expect(await inline(page, ...assets, { relative: 'lost.png', url: 'gone', size: 1 })).toBe(
    page.replace('"a.png"', '"data:image/png;base64,eA=="'),
  );
  // big.png exceeds the budget and unused.png isn't referred to, so neither is fetched. The others
  // follow the order of the assets, not of the page.
  expect(asked).toEqual(['short.png', 'a.png', 'gone']);
});

it('stops when the page would grow too large', async () => {
  // A million bytes become 1,333,336 characters of base64. That leaves fewer than 800,000 of the
  // 2,097,152 allowed, so the second reference stays.
  const picture = asset('a.png', 'x'.repeat(1_000_000));
  const page = await inline('<img src="a.png"><img src="a.png">', picture);
  expect(page.endsWith('<img src="a.png">')).toBe(true);
  expect(page.length).toBeGreaterThan(1_300_000);
});
