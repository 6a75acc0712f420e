/**
 * Runs in the page, as text. Where the app's theme is not the phone's, each media condition on the colour scheme names the
 * other one. Each list remembers its own words, so that a change back restores them.
 */
const SCRIPT = `(function (dark, type) {
  var ask = window.matchMedia.bind(window);
  var phone = ask('(prefers-color-scheme: dark)');
  var own = new WeakMap();
  var isFlipped = function () { return phone.matches !== dark; };
  var PART = /(prefers-color-scheme\\s*:\\s*)(dark|light)/gi;
  var swap = function (text) {
    return text.replace(PART, function (_, start, scheme) { return start + (scheme.toLowerCase() === 'dark' ? 'light' : 'dark'); });
  };
  window.matchMedia = function (query) {
    return ask(isFlipped() ? swap(String(query)) : query);
  };
  var setMedia = function (list) {
    if (!list) return;
    if (!own.has(list)) {
      if (!/prefers-color-scheme/i.test(list.mediaText)) return;
      own.set(list, list.mediaText);
    }
    var text = isFlipped() ? swap(own.get(list)) : own.get(list);
    if (list.mediaText !== text) list.mediaText = text;
  };
  var setRules = function (holder) {
    var rules;
    try { rules = holder.cssRules; } catch (error) { return; }
    for (var i = 0; rules && i < rules.length; i++) {
      if (rules[i].media) setMedia(rules[i].media);
      if (rules[i].styleSheet) setRules(rules[i].styleSheet);
      else if (rules[i].cssRules) setRules(rules[i]);
    }
  };
  var setAll = function () {
    for (var i = 0; i < document.styleSheets.length; i++) {
      setMedia(document.styleSheets[i].media);
      setRules(document.styleSheets[i]);
    }
  };
  var isSheet = function (node) { return /^(?:style|link)$/i.test(node.nodeName) || (node.querySelector && node.querySelector('style,link')); };
  new MutationObserver(function (changes) {
    if (changes.some(function (change) { return Array.prototype.some.call(change.addedNodes, isSheet); })) setAll();
  }).observe(document, { childList: true, subtree: true });
  document.addEventListener('load', function (event) { if (event.target.nodeName === 'LINK') setAll(); }, true);
  document.addEventListener('DOMContentLoaded', setAll);
  phone.addEventListener('change', setAll);
  window.addEventListener('message', function (event) {
    var data = event.data;
    if (!type || event.source !== window.parent || !data || data.type !== type) return;
    if (typeof data.dark !== 'boolean' || data.dark === dark) return;
    dark = data.dark;
    setAll();
  });
  setAll();
})`;

/**
 * Makes a page's light and dark styles follow the app's theme. With a message type, the theme changes with such messages of the
 * window around the page.
 */
export const schemeScript = (dark: boolean, messageType = '') =>
  `<script>${SCRIPT}(${dark}, ${JSON.stringify(messageType).replaceAll('<', '\\u003c')});</script>`;
