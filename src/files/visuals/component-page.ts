import { convexUrl } from '@/foundation/build-settings';

import { BASE, CHARTS, TAILWIND } from './component-styles';
import { EVERYDAY } from './everyday';
import { BOOT, BOOT_FAILED, LINK_SCRIPT, RUNTIME } from './protocol';

/** The backend keeps the pictures of the person's threads. */
function pictureSources(): string {
  try {
    return `data: blob: ${new URL(convexUrl).origin}`;
  } catch {
    return 'data: blob:';
  }
}

/** Nothing comes from the network but the backend's pictures, and nothing goes there. */
const POLICY = [
  "default-src 'none'",
  "script-src 'unsafe-inline' 'unsafe-eval' 'wasm-unsafe-eval'",
  "style-src 'unsafe-inline'",
  `img-src ${pictureSources()}`,
  'font-src data:',
  "connect-src 'none'",
  "frame-src 'none'",
  "base-uri 'none'",
  "form-action 'none'",
].join('; ');

/**
 * Asks for the visual runtime and runs it. The runtime takes messages of its own origin only, and a sandboxed frame has none:
 * the check is opened, and only what the host page says is let through to it.
 */
const BOOT_SCRIPT = `(function () {
  var host = parent, started = false;
  var say = function (type) { host.postMessage({ type: type }, '*'); };
  var ask = function () { if (!started) say('${BOOT}'); };
  var start = function (source) {
    var origin = 'new URL(document.baseURI).origin';
    if (source.indexOf(origin) < 0) return say('${BOOT_FAILED}');
    addEventListener('message', function (event) {
      if (!event.isTrusted || event.source !== host) return;
      event.stopImmediatePropagation();
      var passed = new MessageEvent('message', { data: event.data, origin: '*' });
      // Firefox takes no window of another origin as a source.
      Object.defineProperty(passed, 'source', { value: host });
      dispatchEvent(passed);
    }, true);
    (0, eval)(source.replace(origin, function () { return '"*"'; }) + '\\n//# sourceURL=visual-runtime.js');
  };
  var hear = function (event) {
    var data = event.data;
    if (started || event.source !== host || !data || data.type !== '${RUNTIME}' || typeof data.source !== 'string') return;
    started = true;
    removeEventListener('message', hear);
    start(data.source);
  };
  addEventListener('message', hear);
  ask();
  [16, 100, 400, 1500].forEach(function (ms) { setTimeout(ask, ms); });
})();`;

const PAGE = `<!doctype html>
<html lang="en">
<head>
<meta http-equiv="Content-Security-Policy" content="${POLICY}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1">
<meta name="color-scheme" content="light dark">
<style type="text/tailwindcss">${TAILWIND}</style>
<style>${BASE}${CHARTS}</style>
<script>${LINK_SCRIPT}
${EVERYDAY}</script>
</head>
<body>
<div id="root"></div>
<script>${BOOT_SCRIPT}</script>
</body>
</html>`;

/** The same page for every component: its code comes later. */
export const buildReactPage = () => PAGE;
