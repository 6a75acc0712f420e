import { expect, test, vi } from 'vitest';

import { pageIn } from '@/platform/page-address';

import { buildReactPage } from './component-page';
import { hostPageUri } from './host-page';
import { frameTheme } from './frame-theme';
import { buildHtmlDocument } from './html-page';
import { BOOT, HOST_KEY, hostCommandScript, RUNTIME } from './protocol';
import { htmlWrittenForLight, writtenForLight } from './written-for-light';

test('a whole page keeps what stands on its own tags, and begins anew where it would load itself again', () => {
  const page = `<!DOCTYPE html><html class="dark" lang="fr"><head><title>Tides</title><style>p{}</style></head>
    <body class="x" onload="location.reload()"><p>High</p><script>'</body>'; again = () => window.location.reload()</script></body></html>`;
  const text = buildHtmlDocument(page, { theme: frameTheme('light'), fill: false, inset: false, ground: true });
  const { documentElement: html, body } = new DOMParser().parseFromString(text, 'text/html');
  expect([html.className, html.lang, html.dataset.grounded, body.className]).toEqual(['dark', 'fr', '', 'x']);
  expect(body.getAttribute('onload')).toBe('window.korvuAnew()');
  expect(body.querySelector('p + script')!.textContent).toBe("'</body>'; again = () => window.korvuAnew()");
});

test('no text in a page gets out of the host page’s script', () => {
  const page = "<script>'a'.replace('a', '$&$\\'')</script> ü";
  const host = pageIn(hostPageUri({ kind: 'html', fill: false, page }))!;
  const config = /\}\)\((\{.*\})\);<\/script>/.exec(host)![1]!;
  expect(JSON.parse(config)).toEqual({ kind: 'html', fill: false, page });
  expect(host.match(/<\/script>/g)).toHaveLength(1);
});

test('a component gets twenty seconds to start, not counting its runtime’s way over a slow line', () => {
  vi.useFakeTimers();
  const postMessage = vi.fn();
  const [script] = pageIn(hostPageUri({ kind: 'react', fill: false, page: '' }))!.match(/(?<=<script>)[^]*(?=<\/script>)/)!;
  Object.assign(window, { [HOST_KEY]: 'key', ReactNativeWebView: { postMessage } });
  (0, eval)(script);
  const source = document.querySelector('iframe')!.contentWindow;
  window.dispatchEvent(new MessageEvent('message', { data: { type: BOOT }, source }));
  expect(postMessage).toHaveBeenLastCalledWith('key{"type":"runtime"}');

  vi.advanceTimersByTime(60_000);
  (0, eval)(hostCommandScript({ type: 'runtime', source: '' }));
  vi.advanceTimersByTime(19_999);
  expect(postMessage).toHaveBeenLastCalledWith('key{"type":"runtime"}');
  vi.advanceTimersByTime(1);
  expect(postMessage).toHaveBeenLastCalledWith('key{"type":"gone","reason":"never"}');
  vi.useRealTimers();
});

test('the runtime hears the host page, also where an event takes no window as its source', () => {
  const host = { postMessage: () => {} };
  const heard = vi.fn();
  const hearing: ((event: object) => void)[] = [];
  const say = (data: object) =>
    hearing.slice().forEach((hear) => hear({ data, source: host, isTrusted: true, stopImmediatePropagation: () => {} }));
  class Strict extends MessageEvent<unknown> {
    constructor(type: string, options: MessageEventInit) {
      if (options.source) throw new TypeError('No window of another origin');
      super(type, options);
    }
  }
  vi.stubGlobal('MessageEvent', Strict);
  vi.stubGlobal('parent', host);
  vi.stubGlobal('heard', heard);
  vi.stubGlobal('addEventListener', (_: string, hear: (event: object) => void) => hearing.push(hear));
  vi.stubGlobal('removeEventListener', () => {});
  vi.stubGlobal('dispatchEvent', ({ data, origin, source }: MessageEvent) => heard(data, origin, source === (host as unknown)));
  vi.useFakeTimers();

  const [boot] = buildReactPage().match(/(?<=<script>)(?:(?!<\/script>)[^])*(?=<\/script>\s*<\/body>)/)!;
  (0, eval)(boot);
  say({ type: RUNTIME, source: 'heard(new URL(document.baseURI).origin)' });
  say({ type: 'render' });

  expect(heard.mock.calls).toEqual([['*'], [{ type: 'render' }, '*', true]]);
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each([
  ['<p class="text-slate-700">', true],
  ['<p class="bg-white dark:bg-black">', false],
  ['<p className="context-black">', false],
])('a component with %s is written for light: %s', (source, expected) => expect(writtenForLight(source)).toBe(expected));

test.each([
  ['<p style="color:#333">', true],
  ['<style>p { background: #fff }</style>', true],
  ['<style>p { background: #fff; border-color: var(--korvu-border) }</style>', false],
  ['<style>p { background: #f0e0d0 }</style>', false],
  ['<style>p { color: #abc }</style>', false],
  ['<style>@media (prefers-color-scheme: dark) {} p { color: black }</style>', false],
  ['<svg fill="black">', true],
  ['<style>p { color: var(--x, #000) }</style>', false],
])('a page with %s is written for light: %s', (page, expected) => expect(htmlWrittenForLight(page)).toBe(expected));
