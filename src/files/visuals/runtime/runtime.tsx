import '@tailwindcss/browser';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';

import { CODE, DATA_RESULT, HEIGHT, MEASURE, MODE, READY, SHOWN, THEME } from '../protocol';
import { takeResult } from './live-data';
import { Note } from './note';
import { hear, tell } from './parent-page';
import { runCode } from './run-code';
import { Stage } from './stage';

/** Runs in the sandboxed frame: shows the component whose compiled code the app sends, and says how high it is. */

const root = document.documentElement;
const box = document.getElementById('root')!;
const stage = createRoot(box);

let fills = false;
let shownCode: string | null = null;

function reportHeight() {
  const { height } = root.getBoundingClientRect();
  if (fills || shownCode === null || height === 0) return;
  tell({ type: HEIGHT, height: Math.ceil(height), loaded: document.readyState === 'complete' });
}

/** The style engine makes the classes of new elements before the next task begins. */
function show() {
  setTimeout(() => {
    box.style.opacity = '1';
    reportHeight();
    tell({ type: SHOWN });
  });
}

function draw(code: string) {
  if (code === shownCode) return show();
  shownCode = code;
  let face;
  try {
    face = <Stage key={code} content={runCode(code)} />;
  } catch (error) {
    face = <Note error={error} />;
  }
  flushSync(() => stage.render(face));
  show();
}

hear({
  [THEME]({ tokens, dark, ground }) {
    for (const [name, value] of Object.entries(tokens ?? {})) {
      if (name.startsWith('--')) root.style.setProperty(name, String(value));
    }
    root.style.colorScheme = dark ? 'dark' : 'light';
    root.classList.toggle('dark', dark === true);
    root.classList.toggle('grounded', ground === true);
  },
  [MODE]({ fill }) {
    fills = fill === true;
    root.classList.toggle('fill', fills);
  },
  [CODE]({ code }) {
    if (typeof code === 'string') draw(code);
  },
  [MEASURE]: reportHeight,
  [DATA_RESULT]: takeResult,
});

box.style.opacity = '0';
new ResizeObserver(reportHeight).observe(root);
addEventListener('load', reportHeight);
tell({ type: READY });
