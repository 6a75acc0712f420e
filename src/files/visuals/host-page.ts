import { pageAddress } from '@/platform/page-address';
import { LINK } from '@/readers/outward-links';

import { DIALOG_STYLES, HOST_DIALOGS } from './host-dialogs';
import {
  ANEW,
  ASK,
  BOOT,
  BOOT_FAILED,
  CODE,
  DATA_REQUEST,
  DATA_RESULT,
  HEIGHT,
  HELLO,
  HOST_ENTRY,
  HOST_KEY,
  HOST_KEYED,
  KEEP,
  LEAVING,
  LEFT,
  MEASURE,
  MODE,
  READY,
  RUNTIME,
  SHOWN,
  THEME,
  TOUCHED,
} from './protocol';
import { SETTLE_HEIGHTS } from './settle-heights';

export interface HostPage {
  /** A component that the app compiles, or a page of its own. */
  kind: 'react' | 'html';
  /** The frame fills a fixed box and scrolls inside itself. Otherwise it is as high as its content. */
  fill: boolean;
  /** Only a preview: a bar would promise that it scrolls. */
  still?: boolean;
  /** The document that runs in the frame. */
  page: string;
  /** What an earlier page in its place has stored. */
  kept?: string;
}

/** Holds the frame, and stands between it and the app. */
export const HOST_SCRIPT = `(function (config) {
  var isComponent = config.kind === 'react';
  var READY_LIMIT = 20000, UP_LIMIT = 2000, KEPT_LIMIT = 200000;
  var queue = [], theme = null, runtime = null, code = null;
  var gone = false, hello = false, handed = false, earlyLoad = false, loaded = false, up = false;
  var ready = false, booting = false, asked = false, readyLimit = 0, upLimit = 0;

  // The whole app may go, or ask first and stay. Its frames hear of that, too.
  var closing = false;
  addEventListener('beforeunload', function () {
    closing = true;
    setTimeout(function () { closing = false; }, 1000);
  });

  var tell = function (report) {
    var app = window.ReactNativeWebView;
    if (!window.${HOST_KEY} || !app) queue.push(report);
    else app.postMessage(window.${HOST_KEY} + JSON.stringify(report));
  };
  window.${HOST_KEYED} = function () { queue.splice(0).forEach(tell); };

  var frame = null, kept = config.kept || '', touched = false;
  var post = function (message) {
    if (!gone) frame.contentWindow.postMessage(message, '*');
  };

  var leave = function (reason) {
    if (gone) return;
    gone = true;
    settle.stop();
    clearTimeout(readyLimit);
    clearTimeout(upLimit);
    frame.remove();
    talk.stop();
    tell({ type: 'gone', reason: reason });
  };

  var limit = function () {
    clearTimeout(readyLimit);
    if (!ready) readyLimit = setTimeout(function () { leave('never'); }, READY_LIMIT);
  };

  var sendTheme = function () {
    if (!theme) return;
    document.documentElement.style.colorScheme = theme.dark ? 'dark' : 'light';
    if (isComponent && !ready) return;
    post({ type: '${THEME}', dark: theme.dark, tokens: theme.tokens, ground: theme.ground });
  };
  var pageUp = function () {
    if (isComponent || up || gone) return;
    up = true;
    clearTimeout(upLimit);
    sendTheme();
    if (!config.fill) post({ type: '${MEASURE}' });
    tell({ type: 'shown' });
  };
  // A picture that never comes holds the load back: what is there by then is shown.
  var height = 0, needed = 0;
  var fit = function () {
    if (!config.fill && height) tell({ type: 'height', height: Math.max(height, needed) });
  };
  var settle = (${SETTLE_HEIGHTS})(function (settled) {
    height = settled;
    fit();
  }, pageUp);

  var arrive = function () {
    if (loaded) return leave('left');
    loaded = true;
    pageUp();
  };
  var sendRuntime = function () {
    if (!booting || runtime === null) return;
    post({ type: '${RUNTIME}', source: runtime });
    runtime = null;
    booting = false;
  };

  var talk = (${HOST_DIALOGS})(function (answer) { post({ type: '${ASK}', answer: answer }); }, function (room) {
    if (needed === room) return;
    needed = room;
    fit();
    // Whoever has answered goes on in the page.
    if (!room && document.hasFocus()) frame.focus();
  });

  var hear = {
    '${TOUCHED}': function () {
      var activation = navigator.userActivation;
      if (touched || (activation && !activation.hasBeenActive)) return;
      touched = true;
      tell({ type: 'touched' });
    },
    '${KEEP}': function (data) {
      if (typeof data.kept !== 'string' || data.kept.length > KEPT_LIMIT) return;
      kept = data.kept;
      tell({ type: 'kept', kept: kept });
    },
    // The last word of a game is read before the next one begins.
    '${ANEW}': function () { talk.afterwards(start); },
    '${ASK}': talk,
    '${HELLO}': function () {
      if (!hello && config.fill && !isComponent) upLimit = setTimeout(pageUp, UP_LIMIT);
      hello = true;
      if (!earlyLoad) return;
      earlyLoad = false;
      arrive();
    },
    // Another page would leave an entry in the browser's history, on which the way back leads nowhere.
    '${LEAVING}': function () { if (!closing) leave('left'); },
    '${HEIGHT}': function (data) {
      if (config.fill) return;
      var height = Number(data.height);
      settle(height, data.loaded === true);
      if (height > 0 && data.loaded === true) pageUp();
    },
    '${LINK}': function (data) {
      if (typeof data.href !== 'string') return;
      var activation = navigator.userActivation;
      tell({ type: 'link', href: data.href, pressed: activation ? activation.isActive : null });
    },
    '${BOOT}': function () {
      if (!isComponent || ready) return;
      booting = true;
      if (runtime !== null) return sendRuntime();
      if (asked) return;
      asked = true;
      // A browser fetches it, which may take long on a slow line.
      clearTimeout(readyLimit);
      tell({ type: 'runtime' });
    },
    '${BOOT_FAILED}': function () { leave('never'); },
    '${READY}': function () {
      if (!isComponent || ready) return;
      ready = true;
      clearTimeout(readyLimit);
      tell({ type: 'ready' });
      sendTheme();
      post({ type: '${MODE}', fill: config.fill });
      if (code !== null) post({ type: '${CODE}', code: code });
    },
    '${SHOWN}': function () { tell({ type: 'shown' }); },
    '${DATA_REQUEST}': function (data) {
      if (typeof data.requestId !== 'number') return;
      var result = { ok: false, error: "This visual's data can only be read on the web." };
      post({ type: '${DATA_RESULT}', requestId: data.requestId, result: result });
    }
  };
  window.addEventListener('message', function (event) {
    var data = event.data;
    if (gone || !data || typeof data.type !== 'string') return;
    if (data.type === '${LEFT}') {
      // A page that is gone has no window any more.
      if (!event.source && hello) leave('left');
      return;
    }
    if (event.source !== frame.contentWindow || !Object.prototype.hasOwnProperty.call(hear, data.type)) return;
    hear[data.type](data);
  });

  window.${HOST_ENTRY} = function (command) {
    if (!command || gone) return;
    if (command.type === 'theme') {
      theme = command;
      sendTheme();
    } else if (command.type === 'runtime') {
      runtime = command.source;
      limit();
      sendRuntime();
    } else if (command.type === 'code') {
      code = command.code;
      if (ready) post({ type: '${CODE}', code: code });
    } else if (command.type === 'measure') {
      post({ type: '${MEASURE}' });
    }
  };

  var start = function () {
    if (gone) return;
    var isPlayed = frame !== null && document.hasFocus();
    if (frame) frame.remove();
    hello = handed = earlyLoad = loaded = up = ready = booting = asked = false;
    if (isComponent) limit();
    var made = frame = document.createElement('iframe');
    made.setAttribute('sandbox', 'allow-scripts');
    made.setAttribute('title', 'Visual');
    made.setAttribute('referrerpolicy', 'no-referrer');
    if (config.still) made.setAttribute('scrolling', 'no');
    made.name = kept;
    // The empty frame loads, too: that must be over before loads are counted.
    document.body.appendChild(made);
    if (isPlayed) made.focus();
    made.addEventListener('load', function () {
      if (!handed || made !== frame) return;
      if (hello) arrive();
      else earlyLoad = true;
    });
    made.srcdoc = config.page;
    handed = true;
  };
  start();
  tell({ type: 'up' });
})(__CONFIG__);`;

const PAGE = `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no">
<meta name="color-scheme" content="light dark">
<style>
html, body { margin: 0; padding: 0; height: 100%; overflow: hidden; background: transparent; }
iframe { position: absolute; top: 0; left: 0; display: block; width: 100%; height: 100%; border: 0; background: transparent; }
${DIALOG_STYLES}
</style>
</head>
<body><script>${HOST_SCRIPT}</script></body>
</html>`;

/** The address of the page that a visual's web view loads. */
export function hostPageUri(config: HostPage): string {
  // No text in the configuration may end the script that it stands in.
  const written = JSON.stringify(config).replaceAll('<', '\\u003c');
  return pageAddress(PAGE.replace('__CONFIG__', () => written));
}
