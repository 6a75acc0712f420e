/*
 * Checks who reads an attached file, the phone or the backend, and what the sent attachment then
 * says. `prepare` runs `prepareAttachment` on mocked local bytes with a mocked backend, and gives
 * back the sent attachment with the first request that the backend got. The phone's words come
 * from the mocked bytes, "here" by default, while the backend answers "there", so the text tells
 * which of them read the file. Library files go through `prepareKept` directly.
 */
import { beforeEach, expect, it, vi } from 'vitest';

import '@/readers/file-words';

import { nameOnMessage, prepareAttachment, prepareKept } from './prepare-attachment';

/**
 * Vitest moves `vi.mock` above the imports, so the holder that its factory uses has to be hoisted
 * too.
 */
const bytes = vi.hoisted(() => ({ next: new Uint8Array() }));
vi.mock('@/platform/local-file', () => ({
  localFile: {
    async bytes() {
      // Content of exactly one byte stands for a file that can't be loaded.
      if (bytes.next.length === 1) throw new Error('gone');
      return bytes.next;
    },
  },
}));

// Failed reads are logged with `console.warn`, and some tests fail on purpose.
beforeEach(() => void vi.spyOn(console, 'warn').mockImplementation(() => {}));

/**
 * The size is given apart from the content, so four bytes can pass for a file of 300,000.
 */
async function prepare(name: string, size: number, type = '', content = new TextEncoder().encode('here')) {
  bytes.next = content;
  const readDocument = vi.fn(async ({ name }: { name: string }) =>
    name.startsWith('scan') ? { kind: 'skipped', reason: 'Only pictures.' } : { kind: 'text', text: 'there' },
  );
  const { sent } = await prepareAttachment({
    id: '1',
    file: { uri: 'a', name, size, type },
    // The fractional width shows that pixels are rounded: 30.2 is sent as 30.
    store: async () => ({ storageId: 's', fresh: true, width: 30.2, height: 40 }),
    readDocument,
    onProgress: () => {},
    onReading: () => {},
    signal: new AbortController().signal,
  });
  return { sent, asked: readDocument.mock.calls[0]?.[0] };
}

// The last column is what the backend was asked: undefined for not at all, true for plain text,
// false for a document to convert. Texts of more than 200,000 bytes go to the backend, so the
// table of 150,000 stays on the phone and the log of 300,000 does not.
it.each([
  ['a short table', 'a.csv', 150_000, 'application/vnd.ms-excel', { text: 'here' }, undefined],
  ['a long log', 'a.log', 300_000, '', { text: 'there' }, true],
  ['a letter', 'a.docx', 10, '', { text: 'there' }, false],
  ['a scan', 'scan.pdf', 10, '', { skippedReason: 'Only pictures.' }, false],
  ['RTF, which is written in letters', 'a', 10, 'text/rtf', { text: 'there' }, false],
  ['TypeScript, which phones take for a film', 'a.ts', 10, 'video/mp2t', { text: 'here', type: 'text/plain' }, undefined],
  ['a picture', 'a.png', 10, '', { width: 30, height: 40 }, undefined],
])('%s', async (_, name, size, type, fields, plainText) => {
  const { sent, asked } = await prepare(name, size, type);
  expect(sent).toMatchObject({ storageId: 's', ...fields });
  // `toMatchObject` lets extra fields pass, so this makes sure that a scan or a picture has no
  // text.
  expect(sent.text).toBe((fields as { text?: string }).text);
  expect(asked && (asked as { plainText?: true }).plainText === true).toBe(plainText);
});

it('reads texts in the encoding that they say', async () => {
  const utf16 = new Uint8Array([0xff, 0xfe, 0x68, 0, 0x69, 0]);
  expect((await prepare('a.txt', 6, '', utf16)).sent.text).toBe('hi');
  // An empty text is a text.
  expect((await prepare('a.txt', 0, '', new Uint8Array())).sent.text).toBe('');
  // The single byte makes the load throw. That is no `FileProblem`, so the general sentence is
  // used.
  expect((await prepare('a.txt', 1, '', new Uint8Array(1))).sent.skippedReason).toBe('This document couldn’t be read just now.');
});

const MAIL = 'Subject: Boats\nContent-Type: text/plain\nContent-Transfer-Encoding: base64\n\nQWhveQ==';
const NOTEBOOK = JSON.stringify({ cells: [{ cell_type: 'markdown', source: ['Ahoy'] }] });

// Broken JSON gets the sentence for a damaged file, not the general one for a failed read.
it.each([
  ['a.eml', MAIL, { text: expect.stringMatching(/^# Boats\n[^]*Ahoy$/) }],
  ['a.ipynb', NOTEBOOK, { text: expect.stringMatching(/^Ahoy/) }],
  ['a.ipynb', '{"', { skippedReason: 'This file couldn’t be read. It may be damaged.' }],
])('sends what the phone reads of %s', async (name, content, words) => {
  const { sent, asked } = await prepare(name, content.length, '', new TextEncoder().encode(content));
  expect(sent).toMatchObject(words);
  expect(asked).toBeUndefined();

  // With an original URL the phone downloads the file and reads it itself. The backend rejects
  // here, so asking it would give other words and fail the match.
  vi.stubGlobal('fetch', async () => new Response(content));
  const file = { kind: 'file', fileId: 'f', storageId: 's', name, type: '', size: 1, originalUrl: 'https://x.test/f' } as const;
  const { signal } = new AbortController();
  expect(await prepareKept({ id: '1', file, readDocument: () => Promise.reject(new Error('asked')), signal })).toMatchObject(words);
  vi.unstubAllGlobals();
});

it('sends a library file without its words when they can’t be read', async () => {
  // Without an original URL the words must come from the backend. Its failure ends up in
  // `skippedReason` and does not reject the whole call.
  const sent = await prepareKept({
    id: '1',
    file: { kind: 'file', fileId: 'f', storageId: 's', name: 'a.txt', type: 'text/plain', size: 1 },
    readDocument: () => Promise.reject(new Error('offline')),
    signal: new AbortController().signal,
  });
  expect(sent.skippedReason).toBe('This document couldn’t be read just now.');
});

it('names a file as people would type it', () => {
  // The u and its separate accent become one letter. Names are compared in lower case, so
  // "HÜGEL.png" takes the name, and the number goes before the extension.
  expect(nameOnMessage('hu\u0308gel.png', true, [{ name: 'HÜGEL.png' }])).toBe('hügel-2.png');
});
