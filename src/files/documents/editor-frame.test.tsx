import { act, render } from '@testing-library/react';
import { useImperativeHandle } from 'react';
import { expect, it, vi } from 'vitest';

import type { WebViewProps } from '@/platform/web-view';

import type { Look } from '../page-style';
import { EditorFrame } from './editor-frame';

const page = vi.hoisted(() => ({ told: [] as string[], say: (_data: string): void => undefined }));

vi.mock('./editor-file', () => ({ editorFile: 1 }));
vi.mock('@/platform/bundled-page', () => ({ readBundledPage: () => Promise.resolve('page') }));
vi.mock('@/platform/web-view', () => ({
  WebView: function Page({ ref, onMessage }: WebViewProps) {
    useImperativeHandle(ref, () => ({ run: vi.fn(), call: (_name, value) => void page.told.push(JSON.stringify(value)) }), []);
    page.say = onMessage!;
    return null;
  },
}));

it("doesn't hand the page a text that is older than its letters", async () => {
  let latest = 'a';
  const nothing = () => undefined;
  const handlers = { onReady: nothing, onFailed: nothing, onChange: nothing, onFocus: nothing, onLink: nothing, onRefused: nothing };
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
