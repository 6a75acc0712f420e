import type { ConvexReactClient } from 'convex/react';
import { getFunctionName } from 'convex/server';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { wordsAt, writeWords } from '@/app-state/begun-words';
import type { LibraryPick } from '@/foundation/backend/library-pick';
import { LostLine } from '@/foundation/backend/line';
import { forgetUser } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';

import { createAttachmentList, type AttachmentOptions } from './attachment-list';
import { draftsIn, heldWith } from './begun-files';
import type { DraftAttachment, PickedFile } from './draft-attachment';
import { holdFile, LIBRARY } from './held-files';

const { sending } = vi.hoisted(() => ({
  /** What the storage does with the next file; without it, it takes the file at once. */
  sending: [] as ((signal: AbortSignal, progress: (sent: number, total: number) => void) => Promise<object>)[],
}));

vi.mock('@/platform/file-transfer', () => ({
  sendFile: async ({ signal, onProgress, uri }: { signal: AbortSignal; onProgress: () => void; uri: string }) =>
    (await sending.shift()?.(signal, onProgress)) ?? { status: 200, body: JSON.stringify({ storageId: `stored ${uri}` }) },
}));
const removed: string[] = [];
vi.mock('@/platform/local-file', () => ({
  localFile: {
    size: async () => 10,
    bytes: async (uri: string) => new TextEncoder().encode(uri),
    isCopy: () => true,
    remove: (uri: string) => removed.push(uri),
  },
}));
vi.mock('@/platform/picture-maker', () => ({ pictureOpener: () => null }));

/** A library that holds each content once. The content of a test's file is its address. */
function fakeBackend() {
  const held = new Map<string, string>();
  const calls: string[] = [];
  const answers: Record<string, (args: Record<string, string>) => unknown> = {
    'library/uploads:begin': ({ sha256 }) =>
      held.has(sha256!) ? { kind: 'kept', file: { storageId: 's', fileId: held.get(sha256!) } } : { kind: 'upload', url: 'u' },
    'library/uploads:finish': ({ sha256, storageId }) => {
      if (!held.has(sha256!)) held.set(sha256!, `file ${held.size}`);
      return { kind: 'kept', file: { storageId, fileId: held.get(sha256!) } };
    },
    'library/uploads:discard': () => null,
    'attachmentMarkdown:convert': () => ({ kind: 'text', text: 'words' }),
    'documents:getDocument': () => ({ content: ' ' }),
  };
  const call = async (reference: never, args: Record<string, string>) => {
    const name = getFunctionName(reference);
    calls.push(name === 'library/uploads:discard' ? `discard ${args.fileId}` : name);
    return answers[name]!(args);
  };
  return { calls, answers, client: { mutation: call, action: call, query: call } as unknown as ConvexReactClient };
}

let backend: ReturnType<typeof fakeBackend>;
let options: AttachmentOptions;
/** A list, and where its drafts are held. */
function openList() {
  const drafts = createStore<readonly DraftAttachment[]>([]);
  const opened = createAttachmentList(backend.client, () => options, () => ({ ...drafts, everywhere: drafts }));
  opened.open();
  return { ...opened, drafts };
}

let list: ReturnType<typeof openList>;
beforeEach(() => {
  backend = fakeBackend();
  options = {};
  list = openList();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  forgetUser();
  removed.length = 0;
  sending.length = 0;
});

const file = (name: string, uri = name, type = ''): PickedFile => ({ name, uri, type, size: 10 });
const shown = () => list.drafts.get().map(({ name, status }) => `${name} ${status}`);
const settled = () =>
  vi.waitFor(() => expect(list.drafts.get().every(({ status }) => status === 'ready' || status === 'error')).toBe(true));
/** A transfer that goes on until the test ends it. */
const held = () => {
  let end = () => {};
  const ended = new Promise<void>((resolve) => (end = resolve));
  sending.push(async (signal) => {
    await ended;
    if (signal.aborted) throw new Error('Aborted by the system.');
    return { status: 200, body: '{"storageId":"late"}' };
  });
  return () => end();
};

it('takes no more files than the day has left, and tells so once', () => {
  options = { uploads: { remaining: 2, usedUp: () => 'Used up' } };
  list.add([file('a.txt')]);
  const rejections = list.add([file('b.txt'), file('c.txt'), file('d.mp3', 'd', 'audio/mpeg')]);
  expect(shown()).toEqual(['a.txt uploading', 'b.txt uploading']);
  expect(rejections).toEqual([
    { name: 'c.txt', reason: 'Used up', limited: true },
    { name: 'd.mp3', reason: 'Audio files can’t be read yet.' },
  ]);
  expect(removed).toEqual(['c.txt', 'd']);
});

it('names pictures apart, and sends them under the names that are shown', async () => {
  list.add([file('IMG.JPG', '1'), file('img.jpg', '2'), file('img.jpg', '3'), file('a.pdf', '4'), file('a.pdf', '5')]);
  await settled();
  const { sent } = list.release();
  expect(sent.map(({ name }) => name)).toEqual(['IMG.JPG', 'img-2.jpg', 'img-3.jpg', 'a.pdf', 'a.pdf']);
  expect(list.drafts.get()).toEqual([]);
});

it('keeps the file of two equal attachments until the last of them is removed', async () => {
  list.add([file('cat.png', 'cat')]);
  await settled();
  list.add([file('cat.png', 'cat')]);
  await settled();
  const [first, second] = list.drafts.get();
  expect(second!.kept).toEqual({ fileId: 'file 0', fresh: false });
  list.remove(first!.id);
  expect(backend.calls).not.toContain('discard file 0');
  list.remove(second!.id);
  expect(backend.calls.filter((call) => call.startsWith('discard'))).toEqual(['discard file 0']);
});

it('keeps the file that another list, a message under way or the library has, too', async () => {
  const cat = file('cat.png', 'cat');
  const other = openList();
  const removeFrom = ({ drafts, remove }: typeof list) => remove(drafts.get()[0]!.id);
  const discarded = () => backend.calls.filter((call) => call.startsWith('discard'));

  list.add([cat]);
  await settled();
  other.add([cat]);
  await vi.waitFor(() => expect(other.drafts.get()[0]!.status).toBe('ready'));
  removeFrom(list);
  expect(discarded()).toEqual([]);

  list.add([cat]);
  await settled();
  const { drafts } = list.release();
  removeFrom(other);
  expect(discarded()).toEqual([]);
  // The message couldn't be sent.
  list.drafts.set(drafts);
  holdFile('file 0', LIBRARY);
  removeFrom(list);
  expect(discarded()).toEqual([]);
});

it('has a file that was attached without a line stored and read once there is one', async () => {
  const whole = { ...backend.answers };
  for (const name of ['library/uploads:begin', 'attachmentMarkdown:convert'])
    backend.answers[name] = () => {
      backend.answers[name] = whole[name]!;
      throw new LostLine(false);
    };
  list.add([file('a.pdf')]);
  await vi.waitFor(() => expect(shown()).toEqual(['a.pdf ready']));
  expect(list.release().sent).toMatchObject([{ text: 'words' }]);
});

it('lets a file of the library be when its attachment is removed while it is read', async () => {
  const held = { kind: 'kept', file: { storageId: 's', fileId: 'mine' } };
  backend.answers['library/uploads:begin'] = () => held;
  let read = () => {};
  backend.answers['attachmentMarkdown:convert'] = () => new Promise<void>((resolve) => (read = resolve));
  list.add([file('letter.docx')]);
  await vi.waitFor(() => expect(shown()).toEqual(['letter.docx reading']));
  list.remove(list.drafts.get()[0]!.id);
  read();
  await new Promise((resolve) => setTimeout(resolve));
  expect(backend.calls.some((call) => call.startsWith('discard'))).toBe(false);
  expect(shown()).toEqual([]);
});

it('drops what landed after its attachment was removed', async () => {
  backend.answers['library/uploads:finish'] = async ({ storageId }) => {
    list.remove(list.drafts.get()[0]!.id);
    return { file: { storageId, fileId: 'late' } };
  };
  list.add([file('a.pdf')]);
  await vi.waitFor(() => expect(backend.calls).toContain('discard late'));
});

it('sends a file again when the line breaks, and hears no more of one that is removed meanwhile', async () => {
  const broken = async () => {
    throw new TypeError('The network failed.');
  };
  sending.push(broken, broken);
  list.add([file('a.pdf'), file('b.pdf')]);
  await vi.waitFor(() => expect(sending).toEqual([]));
  list.remove(list.drafts.get()[1]!.id);
  await vi.waitFor(() => expect(shown()).toEqual(['a.pdf ready']));
  expect(backend.calls.filter((call) => call.endsWith('begin'))).toHaveLength(3);
});

it('tells a failure, and tries again on request', async () => {
  const onFailure = vi.fn();
  const onRefused = vi.fn();
  options = { onFailure, onRefused };
  sending.push(async () => ({ status: 503, body: '' }));
  list.add([file('a.pdf')]);
  await settled();
  expect(list.drafts.get()[0]).toMatchObject({ status: 'error', error: 'Couldn’t upload this file. Try again, or remove it.' });
  expect(onFailure.mock.calls).toEqual([['Couldn’t upload “a.pdf”. Tap it to try again, or remove it.']]);
  list.retry(list.drafts.get()[0]!.id);
  await settled();
  expect(shown()).toEqual(['a.pdf ready']);

  backend.answers['library/uploads:begin'] = () => ({ kind: 'refused', message: 'No room.', reason: 'storage_full' });
  list.add([file('b.pdf')]);
  await settled();
  expect(list.drafts.get()[1]).toMatchObject({ status: 'error', error: 'No room.' });
  expect(onRefused.mock.calls).toEqual([[{ name: 'b.pdf', message: 'No room.', storageFull: true }]]);
});

it('moves one upload on without touching the list', async () => {
  let tell = (_sent: number, _total: number) => {};
  const end = held();
  const wait = sending.pop()!;
  sending.push((signal, progress) => {
    tell = progress;
    return wait(signal, progress);
  });
  list.add([file('a.pdf')]);
  await vi.waitFor(() => {
    tell(1, 10);
    expect(list.drafts.get()[0]!.progress.get()).toBe(0.1);
  });
  const before = list.drafts.get();
  tell(11, 100);
  expect(before[0]!.progress.get()).toBe(0.1);
  tell(5, 10);
  expect(before[0]!.progress.get()).toBe(0.5);
  expect(list.drafts.get()).toBe(before);
  end();
  await settled();
});

it('deletes what comes for a place that was given up, and for a screen that is gone', () => {
  const id = list.hold({ name: 'Photo' })!;
  list.remove(id);
  expect(list.fill(id, file('late.jpg'))).toEqual([]);
  const close = list.open();
  close();
  list.add([file('later.jpg')]);
  expect(removed).toEqual(['late.jpg', 'later.jpg']);
});

it('goes on for a place that is out of sight, and the next list there takes over', async () => {
  const place = { at: 'answers 1' };
  const words = () => wordsAt(place.at);
  const here = () => createAttachmentList(backend.client, () => options, () => heldWith(words, (files) => writeWords(place, { files })));
  const first = here();
  const close = first.open();
  const end = held();
  first.add([file('a.pdf')]);
  close();
  expect(removed).toEqual([]);
  end();
  await vi.waitFor(() => expect(draftsIn(words())).toMatchObject([{ name: 'a.pdf', status: 'ready' }]));
  const second = here();
  second.open();
  second.remove(draftsIn(words())[0]!.id);
  expect([draftsIn(words()), removed]).toEqual([[], ['a.pdf']]);
});

it('attaches a piece of the library once, and says when there is nothing in it', async () => {
  const onFailure = vi.fn();
  options = { onFailure };
  const picks: LibraryPick[] = [
    { kind: 'file', fileId: 'f', bytes: { storageId: 's' }, name: 'cat.png', type: 'image/png', size: 5, width: 1.4, height: 2 },
    { kind: 'document', itemId: 'd', variant: 'markdown', name: 'plan.md', type: 'text/markdown' },
  ];
  expect(list.addKept([...picks, ...picks])).toEqual([]);
  expect(list.addKept(picks)).toEqual([]);
  const sound = { kind: 'file', fileId: 'm', bytes: { storageId: 'm' }, name: 'a.mp3', type: 'audio/mpeg', size: 5 } as const;
  expect(list.addKept([sound])).toEqual([{ name: 'a.mp3', reason: 'Audio files can’t be read yet.' }]);
  await settled();
  expect(shown()).toEqual(['cat.png ready', 'plan.md error']);
  expect(list.drafts.get()[0]!.sent).toMatchObject({ storageId: 's', width: 1, height: 2 });
  expect(onFailure.mock.calls).toEqual([['“plan.md” has nothing in it yet.']]);
});
