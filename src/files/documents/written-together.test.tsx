import { act, render } from '@testing-library/react';
import { redo, undo } from 'prosemirror-history';
import { Selection, TextSelection } from 'prosemirror-state';
import { EditorView } from 'prosemirror-view';
import { useImperativeHandle } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { followTyping, savesAsTyped } from '@/app-state/save-as-typed';
import { LostLine } from '@/foundation/backend/line';
import { forgetUser, noteDataOwner } from '@/foundation/forget-user';
import { bothBlocks, mergeBlocks } from '@/foundation/merge-blocks';
import type { DocumentArtifact } from '@/message/artifacts';
import type { WebViewProps } from '@/platform/web-view';

import type { Look } from '../page-style';
import { EditorFrame } from './editor-frame';
import { createManuscript } from './page/manuscript';
import { createRandom, makeText } from './page/random-text';
import { useDocumentEditing } from './use-document-editing';

const STEPS = 400;
const random = createRandom(7);

/** Ways on which everything takes a while and keeps its order. */
const way = vi.hoisted(() => {
  const last = new Map<string, number>();
  return {
    toApp: (_data: string): void => undefined,
    takes: (): number => 0,
    send(name: string, arrive: () => void) {
      const at = Math.max(Date.now() + way.takes(), last.get(name) ?? 0);
      last.set(name, at);
      setTimeout(arrive, at - Date.now());
    },
  };
});
way.takes = () => random(40);

vi.mock('./editor-file', () => ({ editorFile: 1 }));
vi.mock('@/platform/bundled-page', () => ({ readBundledPage: async () => 'page' }));
vi.mock('@/platform/web-view', () => ({
  WebView: function Page({ ref, onMessage }: WebViewProps) {
    const call = (name: string, value: unknown) => way.send('to page', () => (window as never as Record<string, (value: unknown) => void>)[name]!(value));
    useImperativeHandle(ref, () => ({ run: vi.fn(), call }), []);
    way.toApp = onMessage!;
    return null;
  },
}));

const nothing = () => undefined;

function Open({ live }: { live: string }) {
  const editing = useDocumentEditing({ id: '1', content: live } as DocumentArtifact, null);
  return <EditorFrame {...editing} look={{} as Look} room={0} onReady={nothing} onFailed={nothing} onFocus={nothing} onLink={nothing} onRefused={nothing} />;
}

/** What is stored, and the texts that were kept as versions. */
let stored = '';
const versions: string[] = [];
let isCut = false;
let show = (_live: string): void => undefined;

function store(text: string) {
  stored = text;
  way.send('live', () => show(text));
}

/** Whatever has come is drawn before the next thing happens. */
async function pass(ms: number) {
  let isOver = false;
  setTimeout(() => (isOver = true), ms);
  while (!isOver) await act(() => vi.advanceTimersToNextTimerAsync());
}
const onLine = async () => {
  do await new Promise((resolve) => setTimeout(resolve, 10 + random(60)));
  while (isCut);
};

let looked = '';
savesAsTyped('document', {
  failed: '',
  saved: (_, place) => ({
    place,
    look: async () => (await onLine(), (looked = stored)),
    async save(text) {
      const isLost = isCut;
      await onLine();
      const [over, theirs] = [looked, stored];
      if (!isLost || random(2)) store(text);
      if (isLost) throw new LostLine(true);
      // The other device looks again, too.
      if (theirs !== over) setTimeout(() => store(mergeBlocks(over, theirs, stored, bothBlocks).text), 2000);
    },
    setAside: async (text) => versions.push(text),
    isAside: async (text) => versions.includes(text),
  }),
});

async function openPage(text: string): Promise<EditorView> {
  const update = vi.spyOn(EditorView.prototype, 'updateState');
  vi.spyOn(EditorView.prototype, 'coordsAtPos').mockReturnValue({ top: 0, bottom: 10, left: 0, right: 1 });
  document.body.innerHTML = '<div id="root"></div>';
  window.ReactNativeWebView = { postMessage: (data) => way.send('to app', () => act(() => way.toApp(data))) };
  stored = text;
  const { rerender } = render(<Open live={stored} />);
  show = (live) => act(() => rerender(<Open live={live} />));
  await pass(100);
  await import('./page/editor-page');
  await pass(200);
  return update.mock.contexts.at(-1) as EditorView;
}

let stop = nothing as () => void;
beforeEach(() => {
  vi.useFakeTimers();
  noteDataOwner('ana');
  stop = followTyping({} as never);
});
afterEach(() => {
  stop();
  forgetUser();
  vi.useRealTimers();
});

const sayings = (text: string) => text.match(/[PQ]\d{5}Z/g) ?? [];
const plain = (text: string) => text.replace(/\s+/g, ' ').trim();

function readAll(text: string): string {
  const { first, hasMore, readMore } = createManuscript(text);
  const parts = [first.content];
  while (hasMore()) parts.push(readMore());
  return parts.map((part) => part.textBetween(0, part.size, '\n', ' ')).join('\n');
}

it('stores what was seen, and every word of both, whatever two devices do at once', async () => {
  // Whoever writes into the definition of a link ends that link, which the page shows only once it is opened anew.
  const text = () => makeText(random).replace(/^\[l\]: .*/m, '');
  const view = await openPage(`${text()}\n\n${text()}`);
  const seen = () => view.state.doc.textBetween(0, view.state.doc.content.size, '\n', ' ');

  const wanted = new Set<string>();
  /** Whoever cuts a word and puts it back has changed nothing in a block that the other device deletes meanwhile. */
  const deletedElsewhere = new Set<string>();
  let count = 0;
  const newWord = (by: 'P' | 'Q') => `${by}${10_000 + ((++count * 7919) % 90_000)}Z`;
  const note = (before: string, after: string) => {
    const [was, is] = [new Set(sayings(before)), new Set(sayings(after))];
    for (const word of was) if (!is.has(word)) wanted.delete(word);
    for (const word of is) if (!was.has(word)) wanted.add(word);
  };
  const own = (change: () => unknown) => {
    const before = seen();
    change();
    note(before, seen());
  };

  let clipboard = ['', ''];
  const fire = (type: 'cut' | 'paste') => {
    const clipboardData = new DataTransfer();
    ['text/html', 'text/plain'].forEach((kind, place) => clipboardData.setData(kind, clipboard[place]!));
    view.dom.dispatchEvent(Object.assign(new Event(type, { bubbles: true, cancelable: true }), { clipboardData }));
    clipboard = type === 'cut' ? ['text/html', 'text/plain'].map((kind) => clipboardData.getData(kind)) : ['', ''];
  };
  const press = (key: string) => view.dom.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
  const anywhere = () => view.state.doc.resolve(random(view.state.doc.content.size + 1));
  const takeBack = (command: typeof undo) => {
    own(() => command(view.state, view.dispatch));
    // What was cut may stand there again.
    clipboard = ['', ''];
  };

  async function type() {
    for (const letter of ` ${newWord('P')}${random(2) ? ' ' : ''}`) {
      const { from, to } = view.state.selection;
      const insert = () => view.state.tr.insertText(letter, from, to);
      own(() => view.someProp('handleTextInput', (handle) => handle(view, from, to, letter, insert)) || view.dispatch(insert()));
      await pass(random(60));
    }
  }
  function cut() {
    const from = anywhere();
    const to = view.state.doc.resolve(Math.min(view.state.doc.content.size, from.pos + 1 + random(20)));
    view.dispatch(view.state.tr.setSelection(TextSelection.between(from, to)));
    own(() => fire('cut'));
  }
  function writeElsewhere() {
    const blocks = stored.split('\n\n');
    const place = random(blocks.length);
    const kind = random(6);
    if (kind < 2) blocks.splice(place, 0, `New ${newWord('Q')} block`);
    else if (kind === 2 && blocks.length > 3) blocks.splice(place, 1);
    else blocks[place] = blocks[place]!.replace(/(?<=[a-z]{2}) (?=[a-z])/, ` ${newWord('Q')} `);
    const text = blocks.join('\n\n');
    const left = readAll(text);
    for (const word of sayings(stored)) if (!left.includes(word)) deletedElsewhere.add(word);
    note(stored, text);
    store(text);
  }
  const deeds = [
    ...Array.from({ length: 8 }, () => type),
    ...Array.from({ length: 3 }, () => writeElsewhere),
    ...Array.from({ length: 2 }, () => () => view.dispatch(view.state.tr.setSelection(Selection.near(anywhere())))),
    ...[() => own(() => press('Enter')), () => own(() => press('Backspace')), () => takeBack(undo), () => takeBack(redo)],
    ...[cut, () => clipboard[1] && own(() => fire('paste')), () => (isCut = !isCut)],
  ];

  for (let step = 0; step < STEPS; step++) {
    await deeds[random(deeds.length)]!();
    await pass(random(400));
    if (random(8) > 0) continue;
    isCut = false;
    await pass(20_000);
    const [now, say] = [stored, `after step ${step}`];
    const there = readAll(now);
    expect(plain(there), say).toBe(plain(seen()));
    expect([...wanted].filter((word) => !deletedElsewhere.has(word) && ![there, ...versions].some((text) => text.includes(word))), say).toEqual([]);
    expect(sayings(there).filter((word, place, all) => all.indexOf(word) !== place), say).toEqual([]);
    await pass(10_000);
    expect(stored, say).toBe(now);
  }
});
