/**
 * Runs in the host page, as text: makes the function that shows what a page says or asks, one after the other. It lies outside
 * of the page, which may begin anew meanwhile, and says how much room it needs.
 */
export const HOST_DIALOGS = `function (answer, needs) {
  var MOST = 20;
  var waiting = [], box = null, next = null;

  var close = function (given) {
    var asked = waiting.shift();
    box.remove();
    box = null;
    if (asked.kind !== 'alert') answer(given);
    show();
  };
  var add = function (tag, text, press) {
    var element = box.firstChild.appendChild(document.createElement(tag));
    element.textContent = text;
    element.onclick = press;
    return element;
  };
  var show = function () {
    if (box) return;
    if (!waiting.length) {
      needs(0);
      var then = next;
      next = null;
      return then && then();
    }
    var asked = waiting[0], isPrompt = asked.kind === 'prompt';
    box = document.body.appendChild(document.createElement('div'));
    box.className = 'dialog';
    box.setAttribute('role', 'alertdialog');
    box.appendChild(document.createElement('div'));
    add('p', asked.text);
    var field = isPrompt && add('input', '');
    if (field) field.value = asked.initial;
    var agree = function () { close(isPrompt ? field.value : true); };
    if (asked.kind !== 'alert') add('button', 'Cancel', function () { close(isPrompt ? null : false); });
    var button = add('button', 'OK', agree);
    box.onkeydown = function (event) { if (event.key === 'Enter' && event.target === field && !event.isComposing) agree(); };
    needs(box.firstChild.offsetHeight + 24);
    // Whoever types elsewhere goes on doing so.
    if (document.hasFocus()) (field || button).focus();
  };

  var talk = function (data) {
    if (waiting.length >= MOST || typeof data.text !== 'string') return;
    waiting.push({ kind: data.kind, text: data.text.slice(0, 2000), initial: String(data.initial) });
    show();
  };
  /** Runs once everything has been read. */
  talk.afterwards = function (then) {
    next = then;
    show();
  };
  talk.stop = function () {
    waiting = [];
    next = null;
    if (box) box.remove();
  };
  return talk;
}`;

export const DIALOG_STYLES = `.dialog {
  position: absolute; inset: 0; display: flex; padding: 12px; overflow: auto; background: rgb(0 0 0 / 0.3);
  font: 15px/1.4 -apple-system, system-ui, Roboto, "Segoe UI", sans-serif;
}
.dialog > div {
  box-sizing: border-box; width: 100%; max-width: 320px; margin: auto; padding: 14px; border-radius: 14px;
  background: Canvas; color: CanvasText; text-align: right;
}
.dialog p { margin: 0 0 10px; text-align: start; white-space: pre-wrap; overflow-wrap: anywhere; }
.dialog input { box-sizing: border-box; width: 100%; margin: 0 0 10px; padding: 8px; font: inherit; }
.dialog button { margin-left: 8px; padding: 6px 14px; border: 0; border-radius: 14px; font: inherit; }`;
