import { act, render } from '@testing-library/react';
import { useImperativeHandle } from 'react';
import { expect, it, vi } from 'vitest';

import type { WebViewProps } from '@/platform/web-view';

import type { Look } from '../page-style';
import { EditorFrame } from './editor-frame';

const page = vi.hoisted(() => ({ arrive: (_text: string) => {}, told: [] as string[], say: (_data: string): void => undefined, end: () => {} }));

vi.mock('./editor-file', () => ({ editorFile: 1 }));
vi.mock('@/platform/bundled-page', () => ({ readBundledPage: () => new Promise((resolve) => (page.arrive = resolve)) }));
vi.mock('@/platform/web-view', () => ({
  WebView: function Page({ ref, onMessage, onLost }: WebViewProps) {
    useImperativeHandle(ref, () => ({ run: vi.fn(), call: (_name, value) => void page.told.push(JSON.stringify(value)) }), []);
    page.say = onMessage!;
    page.end = onLost!;
    return null;
  },
}));

const nothing = () => undefined;
const handlers = { onReady: nothing, onFailed: nothing, onChange: nothing, onFocus: nothing, onLink: nothing, onRefused: nothing };

it('gives a page ten seconds to start, not its way over a slow line', async () => {
  vi.useFakeTimers();
  const onFailed = vi.fn();
  render(<EditorFrame content="" getLatest={() => ''} look={{} as Look} room={0} {...handlers} onFailed={onFailed} />);
  await act(() => vi.dynamicImportSettled());
  await act(() => vi.advanceTimersByTimeAsync(30_000));
  await act(async () => page.arrive('page'));
  await act(() => vi.advanceTimersByTimeAsync(9000));
  expect(onFailed).not.toHaveBeenCalled();
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(onFailed).toHaveBeenCalledOnce();
  vi.useRealTimers();
});

it("doesn't hand the page a text that is older than its letters", async () => {
  let latest = 'a';
  const frame = (content: string) => (
    <EditorFrame content={content} getLatest={() => latest} look={{} as Look} room={0} {...handlers} />
  );
  const { rerender } = render(frame('a'));
  await act(() => vi.dynamicImportSettled());
  act(() => page.say(JSON.stringify({ call: 'onStart' })));
  expect(page.told.at(-1)).toContain('"content":"a"');

  latest = 'abc';
  rerender(frame('ab'));
  expect(page.told.join()).not.toContain('"content":"ab"');
  latest = 'theirs';
  rerender(frame('theirs'));
  expect(page.told.at(-1)).toContain('"content":"theirs"');
});

it('hands the page a text again that it has left aside over letters which change nothing in it', async () => {
  render(<EditorFrame content="theirs" getLatest={() => 'theirs'} look={{} as Look} room={0} {...handlers} />);
  await act(() => vi.dynamicImportSettled());
  act(() => page.say(JSON.stringify({ call: 'onStart' })));
  page.told.length = 0;
  act(() => page.say(JSON.stringify({ call: 'onChange', value: 'mine', change: 1 })));
  expect(page.told.join()).toContain('"content":"theirs","seen":1');
});

it('gives up a page that the system has ended and that does not get ready again', async () => {
  const onFailed = vi.fn();
  render(<EditorFrame content="" getLatest={() => ''} look={{} as Look} room={0} {...handlers} onFailed={onFailed} />);
  await act(() => vi.dynamicImportSettled());
  act(() => page.say(JSON.stringify({ call: 'onReady' })));
  vi.useFakeTimers();
  act(() => page.end());
  vi.advanceTimersByTime(10_000);
  vi.useRealTimers();
  expect(onFailed).toHaveBeenCalledOnce();
});
