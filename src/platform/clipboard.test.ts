import { afterEach, expect, it, vi } from 'vitest';

import { writeClipboard } from './clipboard';

afterEach(() => vi.unstubAllGlobals());

it('announces a text that is still being made, and writes nothing when it isn’t wanted any more', async () => {
  class ClipboardItem {
    constructor(readonly content: Record<string, Promise<Blob>>) {}
  }
  vi.stubGlobal('ClipboardItem', ClipboardItem);
  const taken: string[] = [];
  const write = vi.fn(async ([item]: ClipboardItem[]) => void taken.push(await (await item!.content['text/plain']!).text()));
  vi.stubGlobal('navigator', { clipboard: { write } });

  let made!: (link: string) => void;
  const written = writeClipboard(new Promise<string>((resolve) => (made = resolve)));
  expect(write).toHaveBeenCalledOnce();
  made('https://korvu.example/file/a');
  expect(await written).toBe(true);
  expect(await writeClipboard(Promise.resolve(null))).toBe(false);
  expect(taken).toEqual(['https://korvu.example/file/a']);
});
