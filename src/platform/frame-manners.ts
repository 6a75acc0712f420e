import { COMPOSED } from './composed-keys';

/** What a page in a frame says to the one around it when Escape is pressed in it. */
export const LEAVES = 'korvuLeaves';

/** With this a page hands the one around it a port, on which it notes each press. */
export const PRESSES = 'korvuPresses';

/** What a page says to the one around it when the focus comes or goes ('focus' or 'blur'), or is about to by the Tab key ('Tab'). */
export const MOVES = 'korvuMoves';

/**
 * Runs as text in every page that lies in a frame, however deep, and before all else there: nobody else hears its keys and
 * presses, nor what is dropped on it. What the page itself takes stays with it.
 */
export const FRAME_MANNERS = `(function () {
  var line = new MessageChannel();
  // Bound here, as the page's own scripts may put something else in its place, and note presses that nobody made.
  var note = line.port1.postMessage.bind(line.port1, 0);
  parent.postMessage({ ${PRESSES}: true }, '*', [line.port2]);
  // When the focus would follow the press: not when a finger only scrolls.
  ['mousedown', 'pointerup'].forEach(function (type) {
    addEventListener(type, function (event) { if (event.isTrusted) note(); }, true);
  });
  // Many pages take the focus as they begin. That is no reason to take it from where the person types.
  [HTMLElement.prototype, window].forEach(function (owner) {
    var focus = owner.focus;
    owner.focus = function (options) {
      var activation = navigator.userActivation;
      if (document.hasFocus() || !activation || activation.isActive) focus.call(this, options);
    };
  });
  var move = function (how) { parent.postMessage({ ${MOVES}: how }, '*'); };
  ['focus', 'blur'].forEach(function (type) {
    addEventListener(type, function (event) { if (event.target === window) move(type); });
  });
  var leave = function () { parent.postMessage({ ${LEAVES}: true }, '*'); };
  addEventListener('keydown', function (event) {
    if (event.key === 'Tab') move('Tab');
    // A text that is edited takes the key as a matter of form.
    var isFree = !event.defaultPrevented || event.target.isContentEditable;
    var isComposed = event.isComposing || event.keyCode === ${COMPOSED};
    if (event.key === 'Escape' && isFree && !isComposed) leave();
  });
  addEventListener('message', function (event) {
    if (event.source === parent || !event.data) return;
    if (event.data.${LEAVES} === true) leave();
    if (event.data.${MOVES}) move(event.data.${MOVES});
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
