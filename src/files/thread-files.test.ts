/*
 * Feeds server rows through toChatMessage into collectThreadFiles and checks the lists that come
 * out, then the picture order and index built on them.
 */
import { expect, test } from 'vitest';

import { toChatMessage } from '@/message/message';
import type { ServerRow } from '@/message/server-row';

import { collectThreadFiles, countThreadFiles, sentPictureIndex, viewerImages } from './thread-files';

const reply = (id: string, phases: unknown[], more: Partial<ServerRow> = {}): ServerRow => ({
  id,
  role: 'assistant',
  content: '',
  createdAt: 0,
  status: 'complete',
  phases,
  ...more,
});

const collect = (...rows: ServerRow[]) => collectThreadFiles(rows.map((row) => toChatMessage(row)));

test('what was made is listed once, where it first stood', () => {
  // 'd' keeps its first title, trimmed, although a later edit names it 'Other'. A failed creation
  // and one still pending are left out, while a pending edit is listed.
  const { documents, visuals } = collect(
    reply('r1', [
      { kind: 'document', op: 'create', documentId: 'd', title: ' main.py ', ok: true },
      { kind: 'html', op: 'create', htmlId: 'h', mode: 'inline' },
      { kind: 'document', op: 'create', documentId: 'failed', ok: false },
    ]),
    reply('r2', [{ kind: 'document', op: 'edit', documentId: 'd', title: 'Other' }]),
    reply('r3', [
      { kind: 'document', op: 'create', documentId: 'unfinished', pending: true },
      { kind: 'document', op: 'edit', documentId: 'edited', title: 'Plan', pending: true },
    ], { status: 'streaming' }),
  );
  expect(documents).toEqual([
    { id: 'd', type: 'document', title: 'main.py', expected: 'code' },
    { id: 'edited', type: 'document', title: 'Plan', expected: 'document' },
  ]);
  expect(visuals).toEqual([{ id: 'h', type: 'html', title: '', expected: 'visual' }]);
});

test('painted and sent pictures can be turned over together', () => {
  // The capital letter checks that picture types are matched in any case.
  const picture = { size: 1, type: 'Image/png' };
  const files = collect(
    reply('r', [{ kind: 'thought' }, { kind: 'image', prompt: ' ', images: ['https://x.test/1', 'https://x.test/2'] }]),
    {
      id: 'u',
      role: 'user',
      content: '',
      createdAt: 0,
      attachments: [
        { id: 'a', name: 'a.png', url: 'https://x.test/a', ...picture },
        { id: 't', name: 't.txt', url: 'https://x.test/t', size: 1, type: 'text/plain' },
        { id: 'gone', name: 'gone.png', ...picture },
        { id: 'b', name: 'b.png', url: 'https://x.test/b', ...picture },
      ],
    },
  );
  // The ids name message, phase and place. The images stand in phase 1 because the thought before
  // them is phase 0, and the blank prompt is dropped.
  expect(files.images).toEqual([
    { id: 'r:1:0', url: 'https://x.test/1' },
    { id: 'r:1:1', url: 'https://x.test/2' },
  ]);
  // Two painted images and three attachments; 'gone' has no address and isn't counted.
  expect(countThreadFiles(files)).toBe(5);
  // attachments[2] is 'b'. The text file is no picture, so 'b' is second among the sent ones, and
  // its index is 2 + 1 = 3.
  const index = sentPictureIndex(files, files.attachments[2]!);
  expect(viewerImages(files)[index]).toEqual({ url: 'https://x.test/b', caption: 'b.png' });
});
