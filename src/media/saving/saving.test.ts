/*
 * Checks how a picture's type is read from its first bytes, and what saving and sharing do with
 * it. Saving runs through the real code, while spies on `pictureFiles` record what is added and
 * removed. The web is stubbed, so each address gives a fixed answer or fails.
 */
import { afterEach, expect, test, vi } from 'vitest';

import { pictureFiles } from '@/platform/picture-files';

import { pictureExtension } from './picture-extension';
import { saveImage } from './save-image';
import { shareImage } from './share-image';

// The spies sit on an object that all tests share, so they must be taken off again.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * One byte for each character, which holds only for codes up to 255.
 */
const bytes = (text: string) => Uint8Array.from(text, (letter) => letter.charCodeAt(0));
const PNG = '\x89PNG\r\n\x1a\n and more of it';

// Near misses stand beside the real types: a RIFF file that holds sound, an `ftyp` brand that is
// no picture, and one cut short after three letters.
test.each([
  ['\xff\xd8\xff\xe0', 'jpg'],
  [PNG, 'png'],
  ['GIF89a', 'gif'],
  ['RIFF\x01\x02\x03\x04WEBPVP8 ', 'webp'],
  ['RIFF\x01\x02\x03\x04WAVEfmt ', undefined],
  ['II*\0', 'tiff'],
  ['MM\0*', 'tiff'],
  ['\0\0\0\x18ftypheic', 'heic'],
  ['\0\0\0\x18ftypavif', 'avif'],
  ['\0\0\0\x18ftypmp42', undefined],
  ['\0\0\0\x18ftyphei', undefined],
  ['<!doctype html>', undefined],
  ['<svg xmlns="http', 'svg'],
  ['\xef\xbb\xbf<?xml version', 'svg'],
])('%j is a picture of type %s', (head, extension) => {
  expect(pictureExtension(bytes(head))).toBe(extension);
});

function watchFiles() {
  const added: string[] = [];
  const removed: string[] = [];
  const names = new Map<object, string>();
  // Taken before the spy replaces it; otherwise the mock would call itself.
  const { scratch } = pictureFiles;
  vi.spyOn(pictureFiles, 'add').mockImplementation(async (file) => void added.push(names.get(file)!));
  vi.spyOn(pictureFiles, 'scratch').mockImplementation((name) => {
    const file = scratch(name);
    names.set(file, name);
    // Only the noted name changes, so `added` shows which extension a file had when it was added.
    vi.spyOn(file, 'setExtension').mockImplementation((extension) => void names.set(file, `${name}.${extension}`));
    vi.spyOn(file, 'remove').mockImplementation(() => void removed.push(name));
    return file;
  });
  return { added, removed };
}

test('a picture is saved under its real type, and nothing stays behind whatever becomes of it', async () => {
  const { added, removed } = watchFiles();
  const answers: Record<string, string> = { 'https://a.example/cat.jpg': PNG, 'https://a.example/page': '<html>' };
  vi.stubGlobal('fetch', async (url: string) => {
    // An error other than `Unsupported`, which makes the save end as `failed`.
    if (!answers[url]) throw new TypeError('Failed to fetch');
    return new Response(bytes(answers[url]));
  });
  vi.spyOn(console, 'warn').mockImplementation(() => {});

  expect(await saveImage('https://a.example/cat.jpg')).toBe('saved');
  expect(await saveImage(`data:image/png;base64,${btoa(PNG)}`)).toBe('saved');
  expect(added).toEqual([expect.stringMatching(/^korvu-\w+-\d+\.png$/), expect.stringMatching(/\.png$/)]);

  expect(await saveImage('https://a.example/page')).toBe('unsupported');
  expect(await saveImage('data:text/html;base64,PGh0bWw+')).toBe('unsupported');
  // An image type, but not in base64, so it is refused before anything is decoded.
  expect(await saveImage(`data:image/png,${PNG}`)).toBe('unsupported');
  expect(await saveImage('content://media/1')).toBe('unsupported');
  expect(await saveImage('https://a.example/gone')).toBe('failed');
  expect(added).toHaveLength(2);
  // Two saved and five that came to nothing. A scratch file is made before the address is looked
  // at, so even an unknown kind of address has one to remove, and each is removed just once.
  expect(removed).toHaveLength(7);

  vi.spyOn(pictureFiles, 'mayAdd').mockResolvedValue(false);
  // The file is fetched before the person is asked, so a refusal has one to clear away as well.
  expect(await saveImage('https://a.example/cat.jpg')).toBe('refused');
  expect(removed).toHaveLength(8);
});

test('a drawing is saved where there is more than a photo library', async () => {
  const { added } = watchFiles();
  const clock = `data:image/svg+xml;base64,${btoa('<svg xmlns="http://www.w3.org/2000/svg"/>')}`;
  expect(await saveImage(clock)).toBe('saved');
  expect(added).toEqual([expect.stringMatching(/\.svg$/)]);
  // The same drawing is now refused, so the answer hangs on what the platform takes and not on the
  // bytes.
  vi.spyOn(pictureFiles, 'takesDrawings', 'get').mockReturnValue(false);
  expect(await saveImage(clock)).toBe('unsupported');
});

test('a picture that is not on the web is shared as a file, not as its address', async () => {
  const shared: ShareData[] = [];
  // Stands in for the browser's share sheet and keeps what it is handed.
  vi.stubGlobal('navigator', { canShare: () => true, share: async (data: ShareData) => void shared.push(data) });
  await shareImage('https://a.example/cat.png');
  await shareImage(`data:image/png;base64,${btoa(PNG)}`);
  expect(shared[0]).toMatchObject({ text: 'https://a.example/cat.png' });
  expect(shared[1]?.text).toBeUndefined();
  // Each character of `PNG` is one byte, so the text's length is also the file's size.
  expect(shared[1]?.files?.[0]).toMatchObject({ type: 'image/png', size: PNG.length });
});
