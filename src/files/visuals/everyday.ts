import { ANEW, ASK, KEEP } from './protocol';

/**
 * What models count on in every page, and a sandboxed frame lacks. Runs as text before a visual's own scripts: forms send their
 * event, storage lasts as long as the card, and what is said or asked in a dialog is shown by the page around the frame.
 */
export const EVERYDAY = `(function () {
  var say = function (message) { parent.postMessage(message, '*'); };

  var stores = {};
  try { stores = JSON.parse(name); } catch (error) {}
  name = '';
  // What was asked as the page began.
  var atStart = stores.answers || [];
  delete stores.answers;
  var keeping = 0;
  var keep = function () {
    clearTimeout(keeping);
    keeping = 0;
    say({ type: '${KEEP}', kept: JSON.stringify(stores) });
  };
  ['localStorage', 'sessionStorage'].forEach(function (name) {
    var values = new Map(Object.entries(stores[name] || {}));
    stores[name] = { toJSON: function () { return Object.fromEntries(values); } };
    var changed = function () { keeping = keeping || setTimeout(keep, 100); };
    var own = {
      getItem: function (key) { return values.has(String(key)) ? values.get(String(key)) : null; },
      setItem: function (key, value) { values.set(String(key), String(value)); changed(); },
      removeItem: function (key) { values.delete(String(key)); changed(); },
      clear: function () { values.clear(); changed(); },
      key: function (place) { return place in Array.from(values.keys()) ? Array.from(values.keys())[place] : null; },
      get length() { return values.size; }
    };
    Object.defineProperty(window, name, { configurable: true, value: new Proxy({}, {
      get: function (_, key) { return key in own ? own[key] : values.get(key); },
      has: function (_, key) { return key in own || values.has(key); },
      set: function (_, key, value) { own.setItem(key, value); return true; },
      deleteProperty: function (_, key) { own.removeItem(key); return true; },
      ownKeys: function () { return Array.from(values.keys()); },
      getOwnPropertyDescriptor: function (_, key) {
        return values.has(key) ? { value: values.get(key), writable: true, enumerable: true, configurable: true } : undefined;
      }
    }) });
  });
  Object.defineProperty(document, 'cookie', { configurable: true, writable: true, value: '' });
  window.${ANEW} = function () {
    keep();
    say({ type: '${ANEW}' });
  };

  var submit = function (form, submitter) {
    if (!form.noValidate && !(submitter && submitter.formNoValidate) && !form.reportValidity()) return;
    var isTaken = !form.dispatchEvent(new SubmitEvent('submit', { bubbles: true, cancelable: true, submitter: submitter }));
    var dialog = form.closest('dialog');
    if (!isTaken && dialog && form.getAttribute('method') === 'dialog') dialog.close(submitter ? submitter.value : undefined);
  };
  HTMLFormElement.prototype.requestSubmit = function (submitter) { submit(this, submitter || null); };
  var SENDS = 'button:not([type=button], [type=reset]), input:is([type=submit], [type=image])';
  addEventListener('click', function (event) {
    var button = event.target.closest && event.target.closest(SENDS);
    if (!button || !button.form || event.defaultPrevented) return;
    event.preventDefault();
    submit(button.form, button);
  });
  // With a button in the form, Enter presses that.
  addEventListener('keydown', function (event) {
    var field = event.target, form = field.form;
    if (event.key !== 'Enter' || event.isComposing || event.defaultPrevented || !form || field.localName !== 'input') return;
    if (!Array.prototype.some.call(form.elements, function (element) { return element.matches(SENDS); })) submit(form, null);
  });

  // Nothing can wait for an answer here. So what was pressed ends with the question, and is pressed again with the answer; a page
  // that asks as it begins does so anew.
  var STOP = new Error('The page waits for an answer.');
  var answers = atStart.slice(), given = [], waiting = null;
  addEventListener('DOMContentLoaded', function () { answers = []; }, true);
  var changes = new MutationObserver(function () {});
  // Pressed again, it throws the same dice, or nobody could guess a number.
  var dice = Math.random, thrown = [], throws = 0, MOST_THROWS = 1000;
  Math.random = function () {
    if (!window.event || throws === MOST_THROWS) return dice();
    if (throws === thrown.length) thrown.push(dice());
    return thrown[throws++];
  };
  ['click', 'keydown'].forEach(function (type) {
    addEventListener(type, function () {
      throws = 0;
      if (!answers.length) thrown = [];
    }, true);
  });
  addEventListener('click', function () {
    changes.observe(document, { subtree: true, childList: true, attributes: true, characterData: true });
    setTimeout(function () { changes.disconnect(); });
  }, true);
  addEventListener('error', function (event) {
    if (event.error !== STOP) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  }, true);
  var ask = function (kind, text, initial) {
    var message = { type: '${ASK}', kind: kind, text: text === undefined ? '' : String(text), initial: String(initial || '') };
    if (kind === 'alert') return say(message);
    if (answers.length) return answers.shift();
    var event = window.event;
    if (!event && document.readyState === 'loading') {
      if (!waiting) say(message);
      waiting = {};
      throw STOP;
    }
    // A game that is over asks for another one: its last move must not be made twice.
    var isDone = kind === 'confirm' && changes.takeRecords().length > 0;
    if (!event || isDone) {
      say(Object.assign(message, { kind: 'alert' }));
      return kind === 'confirm' ? true : initial === undefined ? null : String(initial);
    }
    waiting = { target: event.target, event: event };
    say(message);
    throw STOP;
  };
  addEventListener('message', function (event) {
    var data = event.data;
    if (event.source !== parent || !data || data.type !== '${ASK}' || !waiting) return;
    var again = waiting;
    waiting = null;
    if (!again.target) {
      stores.answers = atStart.concat([data.answer]);
      return window.${ANEW}();
    }
    throws = 0;
    given = given.concat([data.answer]);
    answers = given.slice();
    again.target.dispatchEvent(new again.event.constructor(again.event.type, again.event));
    if (!waiting) given = [];
    answers = [];
  });
  window.alert = function (text) { ask('alert', text); };
  window.confirm = function (text) { return ask('confirm', text); };
  window.prompt = function (text, initial) { return ask('prompt', text, initial); };
})();`;
