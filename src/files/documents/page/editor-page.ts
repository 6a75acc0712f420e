// First, as it is for the packages below.
import { restoreStacks } from './short-stacks';

import { gapCursor } from 'prosemirror-gapcursor';
import { history } from 'prosemirror-history';
import type { Node } from 'prosemirror-model';
import { AllSelection, EditorState, Plugin, type Transaction } from 'prosemirror-state';
import { tableEditing } from 'prosemirror-tables';
import { Decoration, DecorationSet, EditorView } from 'prosemirror-view';

import { pageStyle } from '../../page-style';
import { EDITOR, type FromEditor, type ToEditor } from '../editor-protocol';
import { clipboard } from './clipboard/clipboard';
import { goToEdge, setLink, unsetLink } from './commands';
import { extraStyle } from './extra-style';
import { layOver } from './lay-over';
import { createManuscript, type Manuscript } from './manuscript';
import { schema } from './schema';
import { taskBoxes } from './task-boxes';
import { createToolbar } from './toolbar';
import { typing } from './typing';
import { createUndoSteps } from './undo-steps';

restoreStacks();

declare global {
  interface Window {
    ReactNativeWebView?: { postMessage: (text: string) => void };
  }
}

/** Between two reports of what is typed. */
const FRAME_MS = 16;
/** The editor reads a composed word only after its end. */
const COMPOSED_MS = 50;
/** So many screens below the one that is seen are there. */
const SCREENS_AHEAD = 2;
/** Marks what the page itself does to its document. */
const OWN = 'own';

const report = (message: FromEditor) => window.ReactNativeWebView?.postMessage(JSON.stringify(message));
const refuse = (value: string) => void report({ call: 'onRefused', value });

const make = (parent: Element, className: string) => {
  const element = parent.appendChild(document.createElement('div'));
  element.className = className;
  return element;
};

const style = document.head.appendChild(document.createElement('style'));
// The browser's own grey would fade out before one's eyes.
style.textContent = '.bar-button { background: none }';
const shell = make(document.getElementById('root')!, 'shell');
const bar = make(shell, 'bar');
const scroller = make(shell, 'scroller');
const page = make(scroller, 'page');

let manuscript: Manuscript = createManuscript('');
/** The text that the app knows. */
let told: string | null = null;
let changes = 0;
let taken = 0;
let reported = 0;
let waiting: ReturnType<typeof setTimeout> | undefined;
/** Has come while a word was composed, which the browser would put beside what came. */
let later: (ToEditor & { tell: 'content' }) | null = null;
/** The link is being asked for: the words that it will be on stay marked. */
let asksForLink = false;

function reportChange() {
  clearTimeout(waiting);
  waiting = undefined;
  const text = manuscript.write(view.state.doc);
  if (text === told) return;
  told = text;
  reported = performance.now();
  report({ call: 'onChange', value: text, change: ++changes, taken });
}

function changed() {
  const rest = FRAME_MS - (performance.now() - reported);
  if (rest <= 0) reportChange();
  else waiting ??= setTimeout(reportChange, rest);
}

const inSteps = createUndoSteps();

const looks = new Plugin({
  props: {
    decorations({ doc, selection }) {
      const found: Decoration[] = [];
      const first = doc.firstChild!;
      if (doc.childCount === 1 && first.type === schema.nodes.paragraph && first.content.size === 0) {
        found.push(Decoration.node(0, first.nodeSize, { class: 'is-editor-empty', 'data-placeholder': 'Start writing' }));
      }
      const { $head } = selection;
      if ($head.depth > 0) found.push(Decoration.node($head.before(1), $head.after(1), { class: 'is-written' }));
      if (asksForLink && !selection.empty) found.push(Decoration.inline(selection.from, selection.to, { class: 'doc-editor-selection' }));
      return DecorationSet.create(doc, found);
    },
  },
});

const stateOf = (doc: Node) =>
  EditorState.create({ doc, plugins: [...typing(refuse), ...clipboard(refuse), taskBoxes, history(), gapCursor(), tableEditing(), looks] });

const view: EditorView = new EditorView(page, {
  state: stateOf(schema.nodes.doc!.createAndFill()!),
  attributes: { class: 'doc-editor', role: 'textbox', 'aria-multiline': 'true', 'aria-label': 'Document', autocapitalize: 'sentences' },
  dispatchTransaction(this: EditorView, tr: Transaction) {
    this.updateState(this.state.apply(inSteps(tr)));
    // Phones select everything without a key.
    const { from, to, empty } = this.state.selection;
    if (manuscript.hasMore() && !empty && from <= 1 && to >= this.state.doc.content.size - 1) {
      readAll();
      this.updateState(this.state.apply(this.state.tr.setSelection(new AllSelection(this.state.doc))));
    }
    showTools(this.state);
    if (tr.docChanged && !tr.getMeta(OWN)) changed();
  },
  handleDOMEvents: {
    focus() {
      setAsking(false);
      report({ call: 'onFocus', value: true });
    },
    blur: () => void report({ call: 'onFocus', value: false }),
    compositionend: () => void setTimeout(takeLater, COMPOSED_MS),
  },
});

function setAsking(asks: boolean) {
  if (asksForLink === asks) return;
  asksForLink = asks;
  view.dispatch(view.state.tr.setMeta(OWN, true));
}

const showTools = createToolbar(bar, () => view, {
  refuse,
  onLink(present) {
    setAsking(true);
    report({ call: 'onLink', value: present });
  },
});

/** A tap above or below the text leads to that end of it. */
page.addEventListener('click', ({ target, clientY }) => {
  const { top, bottom } = view.dom.getBoundingClientRect();
  const edge = clientY < top ? 'start' : 'end';
  if (target !== page || (edge === 'end' && (clientY < bottom || manuscript.hasMore()))) return;
  view.dispatch(goToEdge(view.state.tr, edge).setMeta(OWN, true));
  view.focus();
});

/** What was typed last must not wait in a page that falls asleep. */
for (const type of ['visibilitychange', 'pagehide', 'blur']) {
  (type === 'visibilitychange' ? document : window).addEventListener(type, () => {
    if (waiting !== undefined) reportChange();
  });
}

/** The keyboard takes room from the page: the cursor stays in sight. */
window.addEventListener('resize', () => {
  if (view.hasFocus()) view.dispatch(view.state.tr.scrollIntoView().setMeta(OWN, true));
});

/** Takes the room of what hasn't been read yet. */
const rest = make(page, 'rest');

function readOn() {
  const blocks = manuscript.readMore();
  const { tr } = view.state;
  view.dispatch(tr.insert(tr.doc.content.size, blocks).setMeta(OWN, true).setMeta('addToHistory', false));
}

function readAll() {
  while (manuscript.hasMore()) readOn();
  rest.style.height = '0';
}

/** Of a long text only what has been scrolled to is there: the rest is read when it comes near. */
function readAhead() {
  if (!manuscript.hasMore()) {
    rest.style.height = '0';
    return;
  }
  const seen = scroller.getBoundingClientRect();
  const { bottom, height } = view.dom.getBoundingClientRect();
  const share = manuscript.shareRead();
  rest.style.height = `${(height * (1 - share)) / share}px`;
  if (bottom > seen.bottom + SCREENS_AHEAD * seen.height) return;
  readOn();
  requestAnimationFrame(readAhead);
}
scroller.addEventListener('scroll', readAhead, { passive: true });

/** Keys that lead to the end of the text, or take or search all of it. */
const TO_THE_END = ['a', 'f', 'End', 'ArrowDown'];
shell.addEventListener('keydown', ({ ctrlKey, metaKey, key }) => (ctrlKey || metaKey) && TO_THE_END.includes(key) && readAll(), true);

/** Where the line stands that the person writes in, or the first one that they see. */
function seenLine() {
  const { top } = scroller.getBoundingClientRect();
  const caret = view.coordsAtPos(view.state.selection.head);
  const isSeen = view.hasFocus() && caret.bottom > top && caret.top < top + scroller.clientHeight;
  if (isSeen) return { at: view.state.selection.head, top: caret.top };
  const blocks = [...view.dom.children];
  const first = blocks.find((block) => block.getBoundingClientRect().bottom > top) ?? view.dom;
  const at = view.posAtDOM(first, 0);
  return { at, top: view.coordsAtPos(at).top };
}

function open(text: string) {
  manuscript = createManuscript(text);
  view.updateState(stateOf(manuscript.first));
}

/** What was changed elsewhere comes in around the person: caret, line and steps to take back stay theirs. */
function bringIn(text: string) {
  const newer = createManuscript(text, manuscript.book);
  let doc = newer.first;
  // As far as the former one was read.
  while (newer.hasMore() && newer.left() > manuscript.left()) doc = doc.copy(doc.content.append(newer.readMore()));
  const line = seenLine();
  const tr = layOver(view.state.tr, doc, newer.book).setMeta(OWN, true).setMeta('addToHistory', false);
  const at = tr.mapping.map(line.at);
  manuscript = newer;
  view.dispatch(tr);
  scroller.scrollTop += view.coordsAtPos(at).top - line.top;
}

function takeLater() {
  if (later && !view.composing) take(later);
}

function take(message: ToEditor) {
  switch (message.tell) {
    case 'look':
      style.textContent = pageStyle(message.look, message.room) + extraStyle(message.look);
      return;
    case 'content': {
      const isFirst = told === null;
      // The app's answer to what was typed comes back here, and may be older than the last letters.
      if (!isFirst && (message.seen < changes || waiting !== undefined)) return;
      later = view.composing ? message : null;
      if (later) return;
      if (message.content !== told) {
        (isFirst ? open : bringIn)(message.content);
        showTools(view.state);
        requestAnimationFrame(readAhead);
      }
      // Only now: the app takes the next words to be made from it.
      told = message.content;
      taken = message.id;
      if (!isFirst) return;
      document.documentElement.toggleAttribute('data-ready', true);
      report({ call: 'onReady' });
      return;
    }
    case 'setLink':
      setLink(message.link)(view.state, view.dispatch);
      return view.focus();
    case 'unsetLink':
      unsetLink(view.state, view.dispatch);
      return view.focus();
    case 'blur':
      return view.dom.blur();
  }
}

Object.assign(window, {
  [EDITOR](message: ToEditor) {
    try {
      take(message);
    } catch (error) {
      if (told !== null && document.documentElement.hasAttribute('data-ready')) throw error;
      report({ call: 'onFailed' });
    }
  },
});
report({ call: 'onStart' });
