import { LINK } from './outward-links';

/** What scripts find in place of `location` where they would leave the page. */
const EXIT = 'korvuExit';

/** Scripts of a page. One without an end goes on as far as the page does. */
const SCRIPTS = /<script\b[^>]*(?:>[^]*?(?:<\/script|$)|$)|\son[a-z]+\s*=\s*(?:"[^"]*"|'[^']*')/gi;

/**
 * "location" before something that takes the page elsewhere. Without a window before it, it may be a word of the script's own:
 * then only an address tells.
 */
const LEAVING = new RegExp(
  '(?<![\\w$.]|(?:var|let|const)\\s)(?:' +
    '(?:window|document|self|top|parent)\\.location(?=(?:\\.href|\\.hash)?\\s*=(?!=)|\\.(?:assign|replace)\\()|' +
    'location(?=\\.(?:href|hash)\\s*=(?!=)|\\.assign\\(|(?:\\s*=|\\.replace\\()\\s*(?:["\'`]|&quot;|&#39;)(?:https?:)?//))',
  'g',
);

/** The page with scripts that hand the app what they would leave for, as no browser lets a script change `location` itself. */
export const withExits = (page: string) => page.replace(SCRIPTS, (script) => script.replace(LEAVING, EXIT));

const RELOADING = /(?<![\w$.])(?:(?:window|document|self)\.)?(?:location\.reload|history\.go(?=\(0?\)))(?=\()/g;

/** Scripts that call the function of this name where they would load their page again. */
export const withReload = (script: string, name: string) => script.replace(RELOADING, `window.${name}`);

/** The same for the scripts of a page. */
export const withReloads = (page: string, name: string) => page.replace(SCRIPTS, (script) => withReload(script, name));

/** Runs as text before the scripts of such a page. As with links, only an address with a site of its own leads anywhere. */
export const EXITS = `(function () {
  // Without an entry in the browser's history, which would lead nowhere once the page has gone.
  var show = function (part) { location.replace(location.href.split('#')[0] + part); };
  var leave = function (to) {
    var address = String(to).trim().replace(/^[/][/]/, 'https://');
    if (address.charAt(0) === '#') show(address);
    else if (/^[a-z][a-z0-9+.-]*:/i.test(address)) parent.postMessage({ type: '${LINK}', href: address }, '*');
  };
  var exit = {
    assign: leave,
    replace: leave,
    get href() { return location.href; },
    set href(to) { leave(to); },
    get hash() { return location.hash; },
    set hash(part) { show('#' + String(part).replace(/^#/, '')); }
  };
  Object.defineProperty(window, '${EXIT}', { get: function () { return exit; }, set: leave });
  window.open = function (to) {
    if (to) leave(to);
    return null;
  };
})();`;
