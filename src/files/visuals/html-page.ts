import { withReloads } from '@/readers/leaving-scripts';
import { schemeScript } from '@/readers/scheme-script';

import type { FrameTheme } from './frame-theme';
import { EVERYDAY } from './everyday';
import { FRAME_STYLES } from './frame-styles';
import { ANEW, BOOT_FAILED, HEIGHT, LINK_SCRIPT, MEASURE, THEME } from './protocol';

interface Options {
  theme: FrameTheme;
  /** The frame fills a fixed box. */
  fill: boolean;
  /** The page keeps away from the frame's edges. */
  inset: boolean;
  /** The page has a ground of its own. */
  ground?: boolean;
}

/**
 * The document of a visual that is a page: its own text in the app's colours. A whole page goes in as it is, since browsers add
 * what a second <html> or <body> brings along to the first.
 */
export function buildHtmlDocument(page: string, { theme, fill, inset, ground = false }: Options): string {
  const tokens = Object.entries(theme.tokens).map(([name, value]) => `${name}: ${value};`);
  return `<!doctype html>
<html${ground ? ' data-grounded' : ''}>
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1">
<meta name="color-scheme" content="light dark">
${schemeScript(theme.dark, THEME)}
<style>
:root { ${tokens.join(' ')} color-scheme: ${theme.dark ? 'dark' : 'light'}; }
${baseRules(fill, inset)}
</style>
<script>${LINK_SCRIPT}
${EVERYDAY}
${STALL_SCRIPT}</script>
</head>
<body>
${withReloads(page, ANEW)}
<script>${closingScript(fill)}</script>
</body>
</html>`;
}

/**
 * A script or style sheet that never answers holds back all that follows it. What is there before it is shown; when that is
 * nothing, the page has failed. So has one that stays empty, or whose own scripts end, because a script couldn't be had.
 */
const STALL_SCRIPT = `(function () {
  var lacks = false, isBroken = false, hasBegun = false;
  addEventListener('error', function (event) {
    lacks = lacks || event.target.localName === 'script';
    if (hasBegun || !lacks || !(event.error instanceof ReferenceError)) return;
    isBroken = true;
    event.preventDefault();
  }, true);
  addEventListener('load', function () {
    setTimeout(function () {
      look(true);
      hasBegun = true;
    }, 500);
  });
  var look = function (isLast) {
    if (document.readyState !== 'loading' && !lacks) return;
    var body = document.body;
    var message = null;
    if (!isBroken && body && (body.innerText.trim() || body.querySelector('img, svg, canvas, video'))) {
      message = { type: '${HEIGHT}', height: Math.ceil(document.documentElement.getBoundingClientRect().height), loaded: true };
    } else if (isLast) message = { type: '${BOOT_FAILED}' };
    if (message) parent.postMessage(message, '*');
  };
  setTimeout(look, 2000, false);
  setTimeout(look, 20000, true);
})();`;

const baseRules = (fill: boolean, inset: boolean) => `${FRAME_STYLES}
${fill ? 'html, body { height: 100%; }' : ''}
body {
  padding: ${inset ? '14px' : '0'};
  font: 14px/1.55 var(--korvu-font-sans); color: var(--korvu-fg); background: ${fill ? 'var(--korvu-bg)' : 'transparent'};
  -webkit-font-smoothing: antialiased; text-rendering: optimizeLegibility;
  max-width: 100%; overflow-x: auto; overflow-wrap: anywhere;
}
:where([data-grounded]) body { background: var(--korvu-bg); }
a { color: var(--korvu-accent); }
img, svg, canvas, video { max-width: 100%; height: auto; }
code, pre, kbd, samp { font-family: var(--korvu-font-mono); }`;

const closingScript = (fill: boolean) => `(function () {
  var root = document.documentElement;
  // A page that is as high as its frame, with what it holds in its middle, is cut off above, where nobody can scroll.
  var held = function () {
    var top = 0, bottom = 0;
    Array.prototype.forEach.call(document.body.children, function (child) {
      if (!child.offsetHeight || /absolute|fixed/.test(getComputedStyle(child).position)) return;
      top = Math.min(top, child.offsetTop);
      bottom = Math.max(bottom, child.offsetTop + child.offsetHeight);
    });
    return top < 0 ? bottom - top : 0;
  };
  var report = function () {
    var height = Math.max(root.getBoundingClientRect().height, held());
    if (height > 0) {
      parent.postMessage({ type: '${HEIGHT}', height: Math.ceil(height), loaded: document.readyState === 'complete' }, '*');
    }
  };
  ${
    fill
      ? ''
      : `report();
  addEventListener('load', report);
  if (window.ResizeObserver) {
    var sizes = new ResizeObserver(report);
    [root].concat(Array.from(document.body.children)).forEach(function (part) { sizes.observe(part); });
  }`
  }
  addEventListener('message', function (event) {
    var data = event.data;
    if (event.source !== parent || !data) return;
    ${fill ? '' : `if (data.type === '${MEASURE}') report();`}
    if (data.type !== '${THEME}' || !data.tokens) return;
    Object.keys(data.tokens).forEach(function (name) {
      if (name.indexOf('--') === 0) root.style.setProperty(name, String(data.tokens[name]));
    });
    root.style.colorScheme = data.dark ? 'dark' : 'light';
    root.toggleAttribute('data-grounded', data.ground === true);
  });
})();`;
