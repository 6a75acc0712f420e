import { COMPOSED } from './composed-keys';

/** What a page in a frame says to the one around it when Escape is pressed in it. */
export const LEAVES = 'korvuLeaves';

/** With this a page hands the one around it a port, on which it notes each press. */
export const PRESSES = 'korvuPresses';

/**
 * Runs as text in every page that lies in a frame, however deep, and before all else there: nobody else hears its keys and
 * presses, nor what is dropped on it. What the page itself takes stays with it.
 */
export const FRAME_MANNERS = `(function () {
  var line = new MessageChannel();
  // Bound here, as the page's own scripts may put something else in its place, and note presses that nobody made.
  var note = line.port1.postMessage.bind(line.port1, 0);
  parent.postMessage({ ${PRESSES}: true }, '*', [line.port2]);
  addEventListener('pointerdown', function (event) { if (event.isTrusted) note(); }, true);
  // Many pages put the caret into a field as they begin. That is no reason to take it from where the person types.
  var focus = HTMLElement.prototype.focus;
  HTMLElement.prototype.focus = function (options) {
    var activation = navigator.userActivation;
    if (document.hasFocus() || !activation || activation.isActive) focus.call(this, options);
  };
  var leave = function () { parent.postMessage({ ${LEAVES}: true }, '*'); };
  addEventListener('keydown', function (event) {
    // A text that is edited takes the key as a matter of form.
    var isFree = !event.defaultPrevented || event.target.isContentEditable;
    var isComposed = event.isComposing || event.keyCode === ${COMPOSED};
    if (event.key === 'Escape' && isFree && !isComposed) leave();
  });
  addEventListener('message', function (event) {
    if (event.source !== parent && event.data && event.data.${LEAVES} === true) leave();
  });
  // A browser would open the file, in the page's place or in a new tab.
  ['dragenter', 'dragover', 'drop'].forEach(function (type) {
    addEventListener(type, function (event) {
      if (event.defaultPrevented || !event.dataTransfer || event.dataTransfer.types.indexOf('Files') < 0) return;
      event.preventDefault();
      event.dataTransfer.dropEffect = 'none';
    });
  });
})();`;
