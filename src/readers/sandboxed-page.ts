import { clamp } from '@/foundation/clamp';
import type { Scheme } from '@/foundation/theme/palettes';
import { FRAME_MANNERS } from '@/platform/frame-manners';

import { IN_PAGE_LINKS } from './in-page-links';
import { EXITS, withExits } from './leaving-scripts';
import { LINK, OUTWARD_LINKS } from './outward-links';
import { schemeScript } from './scheme-script';

/** Scripts run, but in an origin of their own: no forms, no windows, no way to the app's storage. */
export const FILE_FRAME_SANDBOX = 'allow-scripts';

/** Nothing is loaded from anywhere and nothing is sent. */
const POLICY = [
  "default-src 'none'",
  "script-src 'unsafe-inline' 'unsafe-eval' 'wasm-unsafe-eval' data:",
  "style-src 'unsafe-inline'",
  'img-src data: blob:',
  'media-src data: blob:',
  'font-src data:',
  ...['connect', 'frame', 'child', 'worker', 'object'].map((kind) => `${kind}-src 'none'`),
  "base-uri 'none'",
  "form-action 'none'",
].join('; ');

const HEAD =
  `<meta http-equiv="Content-Security-Policy" content="${POLICY}"><meta charset="utf-8">` +
  '<meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover">';

const ESCAPES: Record<string, string> = { '&': '&amp;', '"': '&quot;', '<': '&lt;', '>': '&gt;' };

const inAttribute = (text: string) => text.replace(/[&"<>]/g, (sign) => ESCAPES[sign]!);

/**
 * Hands pressed links to the app. Only this page knows the key, so the frame in it can press none by itself. A page that has
 * left its frame all the same comes back, as the browser shows nothing but a notice there, and tells only the site that it left
 * for. One that nobody pressed would leave again, and comes without its scripts.
 */
const frameScript = (key: string) => `<script>(function () {
  var isPressed = function () { return navigator.userActivation ? navigator.userActivation.isActive : null; };
  var open = function (href) {
    var app = window.ReactNativeWebView;
    if (app) app.postMessage(${JSON.stringify(key)} + JSON.stringify({ href: href, pressed: isPressed() }));
  };
  addEventListener('message', function (event) {
    var frame = document.querySelector('iframe'), data = event.data;
    if (frame && event.source === frame.contentWindow && data && data.type === '${LINK}') open(data.href);
  });
  addEventListener('securitypolicyviolation', function (event) {
    var frame = document.querySelector('iframe');
    if (!frame || event.effectiveDirective !== 'frame-src') return;
    var again = frame.cloneNode();
    if (!isPressed()) again.setAttribute('sandbox', '');
    frame.replaceWith(again);
    open(event.blockedURI);
  });
})();</script>`;

interface Options {
  /** Stands before what the page tells the app: which links were pressed. */
  key?: string;
  /** Goes before the page. */
  head?: string;
  theme?: Scheme;
  /** What lies over the page's lower edge, in points. */
  bottom?: number;
}

/** A page that nobody vouches for, in a frame that keeps it from the app and from the network. */
export function sandboxedPage(html: string, { key, head = '', theme, bottom = 0 }: Options = {}): string {
  const scheme = theme ?? 'light dark';
  const inset = Number.isFinite(bottom) ? clamp(bottom, 0, 120) : 0;
  const page = html.replace(/^\ufeff/, '').replace(/^\s*<!doctype[^>]*>/i, '');
  const inner =
    `<!doctype html>${HEAD}<style>` +
    `:root{color-scheme:${scheme}!important;background:Canvas;color:CanvasText;overflow-y:auto;min-height:100%;` +
    '-webkit-text-size-adjust:100%;text-size-adjust:100%}' +
    ':where(body){margin:0;overflow-wrap:anywhere}:where(img,video,canvas){max-width:100%}' +
    `</style><script>${FRAME_MANNERS}\n${OUTWARD_LINKS}\n${IN_PAGE_LINKS}\n${EXITS}</script>${theme ? schemeScript(theme === 'dark') : ''}${head}${withExits(page)}`;
  const side = 'max(12px,env(safe-area-inset-';
  return (
    `<!doctype html><html><head>${HEAD}<style>` +
    `html,body{margin:0;height:100%;color-scheme:${scheme};background:Canvas}` +
    'body{box-sizing:border-box;height:100dvh;padding:env(safe-area-inset-top) ' +
    `${side}right)) max(${inset}px,env(safe-area-inset-bottom)) ${side}left))}` +
    `iframe{display:block;width:100%;height:100%;border:0;color-scheme:${scheme}}` +
    `</style>${key ? frameScript(key) : ''}</head><body><iframe sandbox="${FILE_FRAME_SANDBOX}" srcdoc="${inAttribute(inner)}"></iframe></body></html>`
  );
}

const TITLE = /<title(?:\s[^<>]*)?>([^<]{1,500})<\/title\s*>/i;

export function pageTitle(html: string, fallback: string): string {
  const [, found = ''] = TITLE.exec(html.slice(0, 32_768)) ?? [];
  return found.replace(/\s+/g, ' ').replace(/&amp;/gi, '&').trim().slice(0, 120) || fallback;
}
