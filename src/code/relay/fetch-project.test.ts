/*
 * Checks how a project's name, picture and face are read, how the address for files is derived
 * from the socket's, and how refused tickets are sorted. Nothing reaches the network: `fetch` is
 * stubbed, and the ticket client is a plain object whose mutation rejects.
 */
import { ConvexError } from 'convex/values';
import { afterEach, expect, it, vi } from 'vitest';

import { encodeUtf8, toBase64 } from '@/foundation/codecs';

import { fetchProject, filesAddressOf } from './fetch-project';
import { faceOf } from './project-face';
import { ticketFor } from './ticket';

afterEach(() => vi.unstubAllGlobals());

// The "s" of "wss" carries over to "https" and a port stays with its host. Only a slash, a query
// or a fragment may follow "/code", so "/code/more" gives no address.
it.each([
  ['wss://relay.example/code?ticket=1', 'https://relay.example/code/files'],
  ['ws://127.0.0.1:80/code/', 'http://127.0.0.1:80/code/files'],
  ['wss://relay.example/code/more', undefined],
  ['https://relay.example/code', undefined],
])('finds the files beside %s', (socket, address) => expect(filesAddressOf(socket)).toBe(address));

const svg = (text: string) => ({ type: 'image/svg+xml', data: toBase64(encodeUtf8(text)) });

// References such as "#a" and "data:" stay inside the SVG. The odd spaces and capitals make sure
// that the pattern doesn't depend on tidy markup.
it.each<[string, object, boolean]>([
  ['a plain picture', { type: 'image/png', data: 'AAAA' }, true],
  ['a picture of another kind', { type: 'image/bmp', data: 'AAAA' }, false],
  ['an SVG of its own parts', svg('<svg><use href="#a"/><image href="data:image/png;base64,AA"/></svg>'), true],
  ['an SVG that fetches a picture', svg('<svg><image xlink:href = " https://x.example/a.png"/></svg>'), false],
  ['an SVG that fetches a style', svg('<svg><style>@IMPORT "a.css"</style></svg>'), false],
])('takes %s: %s %s', async (_, picture, isTaken) => {
  vi.stubGlobal('fetch', async () => ({
    ok: true,
    // `faceOf` doesn't know the kind "new". With a face it knows, `fetchProject` would return
    // before looking at the picture.
    json: async () => ({ name: 'Korvu', face: { kind: 'new' }, picture }),
  }));
  const project = await fetchProject({ url: 'wss://r.example/code', ticket: 't' }, 'p', new AbortController().signal);
  // A picture that isn't taken leaves the key out, and the project still loads.
  expect([project.name, 'icon' in project]).toEqual(['Korvu', isTaken]);
});

// Gray has no tone, so the letters come back without one, while teal falls under green.
it.each([
  [
    { kind: 'monogram', text: 'KO', color: 'teal' },
    { kind: 'letters', text: 'KO', tone: 'green' },
  ],
  [
    { kind: 'monogram', text: 'KO', color: 'gray' },
    { kind: 'letters', text: 'KO' },
  ],
  [
    { kind: 'lucide', name: 'zap', color: 'rose' },
    { kind: 'glyph', name: 'bolt', tone: 'red' },
  ],
  ['emoji', undefined],
  [{ kind: 'emoji', emoji: ' ' }, undefined],
])('reads the face %o', (written, face) => expect(faceOf(written)).toEqual(face));

// The error carries only a sentence, so the reason has to come from its wording.
it.each([
  ['Update the Korvu app on that computer to use Korvu Code.', 'outdated', /^Update the Korvu app/],
  ['That’s not your computer.', 'refused', /^That’s not/],
  ['Studio Mac is offline.', 'offline', /^Studio Mac is offline\.$/],
])('sorts the refusal "%s"', async (words, reason, message) => {
  const client = { mutation: () => Promise.reject(new ConvexError(words)) };
  await expect(ticketFor(client, 'c')).rejects.toMatchObject({ reason, message: expect.stringMatching(message) });
});
