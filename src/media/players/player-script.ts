import { PLAYER_SAYS } from './player-messages';

/** How often a playing video tells its time, at most. */
const TIME_MS = 1000;

/**
 * Runs before a page that plays something, also before those of other sites within it where the phone lets it in. Links
 * leave for the app instead of taking the player's place; a video goes on where the app says, and tells where it is.
 */
export function playerScript(start: number): string {
  const from = Number.isFinite(start) && start > 0 ? Math.floor(start) : 0;
  return `(function () {
  if (window.__korvuPlayer) return;
  window.__korvuPlayer = true;
  var from = ${from};
  var say = function (type, data) {
    try {
      var text = JSON.stringify({ type: type, data: data });
      // Only the outermost page has the usual way to the app.
      (window.ReactNativeWebView || window.webkit.messageHandlers.ReactNativeWebView).postMessage(text);
    } catch (_) {}
  };
  var leaveFor = function (address) {
    try {
      var url = new URL(address, document.baseURI);
      if (/^https?:$/.test(url.protocol)) say('${PLAYER_SAYS.open}', url.href);
    } catch (_) {}
  };
  window.open = function (address) {
    // An advertisement must not throw anybody out of the app: somebody has to have pressed something.
    var touched = !navigator.userActivation || navigator.userActivation.isActive !== false;
    if (address && touched) leaveFor(address);
    return null;
  };
  document.addEventListener('click', function (event) {
    var path = event.composedPath ? event.composedPath() : [event.target];
    var link = path.find(function (element) {
      return element.tagName && element.tagName.toUpperCase() === 'A' && element.hasAttribute('href');
    });
    var href = link && link.getAttribute('href');
    if (!link || /^(#|javascript:)/i.test(href)) return;
    event.preventDefault();
    event.stopPropagation();
    leaveFor(href);
  }, true);
  var follow = function (video) {
    if (video.__korvuFollowed) return;
    video.__korvuFollowed = true;
    if (from > 0) {
      video.addEventListener('playing', function () {
        try {
          var isWithin = !video.duration || from < video.duration - 1;
          if (isWithin && Math.abs(video.currentTime - from) > 2) video.currentTime = from;
        } catch (_) {}
      }, { once: true });
    }
    var told = -Infinity;
    video.addEventListener('timeupdate', function () {
      var now = performance.now();
      if (now - told < ${TIME_MS}) return;
      told = now;
      say('${PLAYER_SAYS.time}', video.currentTime);
    });
    video.addEventListener('pause', function () { say('${PLAYER_SAYS.time}', video.currentTime); });
  };
  document.addEventListener('play', function (event) {
    if (event.target.tagName === 'VIDEO') follow(event.target);
  }, true);
})();
true;`;
}
