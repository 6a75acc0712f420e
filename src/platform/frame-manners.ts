import { COMPOSED } from './composed-keys';

/** What a page in a frame says to the one around it when Escape is pressed in it. */
export const LEAVES = 'korvuLeaves';

/**
 * Runs as text in every page that lies in a frame, however deep: nobody else hears its keys, nor what is dropped on it. What
 * the page itself takes stays with it.
 */
export const FRAME_MANNERS = `(function () {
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
