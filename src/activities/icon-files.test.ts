import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import type { SharedFolder } from '@/platform/shared-folder';

import { iconFolderOf, storeIcon } from './icon-folder';
import { startIconFiles } from './icon-files';
import { fingerprint, pictureOf } from './picture-source';

const files = vi.hoisted(() => new Map<string, string | Uint8Array>());

vi.mock('@/platform/capabilities', () => ({ hasSkia: () => true }));
vi.mock('@/platform/skia', () => ({ loadSkia: () => ({}) }));
vi.mock('./draw-icon-tile', () => ({ drawIconTile: () => new Uint8Array([1]) }));
vi.mock('@/platform/shared-folder', () => ({
  sharedFolder: (address: string): SharedFolder => ({
    make() {},
    has: (name) => files.has(address + name),
    read: (name) => (files.get(address + name) as string | undefined) ?? null,
    write: (name, content) => void files.set(address + name, content),
    remove: (name) => void files.delete(address + name),
    removeAll() {},
  }),
}));

const FOLDER = 'file:///shared/project-icons/';
const want = (key: string) => ({ key, computer: 'computer', project: key });
const client = { mutation: vi.fn() };
const tiles = () => [...files.keys()].flatMap((name) => (name.endsWith('.png') ? [name.slice(FOLDER.length, -4)] : []));

/** What the computer says of each project. */
let projects: Record<string, object>;

beforeEach(() => {
  vi.useFakeTimers();
  files.clear();
  projects = {};
  client.mutation.mockReset().mockResolvedValue({ url: 'wss://relay.example/code?x=1', ticket: 'secret' });
  vi.stubGlobal('fetch', async (address: string, { body }: { body: string }) => {
    expect(address).toBe('https://relay.example/code/project-icon');
    const project = projects[(JSON.parse(body) as { projectId: string }).projectId];
    return { ok: project !== undefined, json: async () => project };
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const start = (onChange = () => {}) => startIconFiles('file:///shared', client, onChange)!;

it('brings each picture once, and takes it away with the project’s', async () => {
  const picture = { type: 'image/png', data: 'AAAA' };
  projects = {
    'a:1': { name: 'A', face: { kind: 'emoji', emoji: '🦊' }, picture },
    b: { name: 'B', picture },
    c: { name: 'C' },
  };
  const onChange = vi.fn();
  const icons = start(onChange);
  icons.want(['a:1', 'b', 'c'].map(want));
  icons.want(['a:1', 'b', 'c'].map(want));
  await vi.advanceTimersByTimeAsync(0);
  expect(tiles()).toEqual(['a:1', 'b']);
  expect([onChange.mock.calls.length, client.mutation.mock.calls.length]).toEqual([2, 3]);
  expect(files.get(`${FOLDER}index.json`)).toContain(fingerprint('emoji:🦊'));

  projects.b = { name: 'B' };
  await vi.advanceTimersByTimeAsync(10 * 60_000);
  icons.want([want('a:1'), want('b')]);
  await vi.advanceTimersByTimeAsync(0);
  expect(tiles()).toEqual(['a:1']);
  expect(onChange).toHaveBeenCalledTimes(3);
});

it('goes on after a computer that does not answer, asks it again later, and stops at once', async () => {
  projects = { b: { name: 'B', face: { kind: 'emoji', emoji: '🐙' } } };
  client.mutation.mockReturnValueOnce(new Promise(() => {}));
  const icons = start();
  icons.want([want('a'), want('b')]);
  await vi.advanceTimersByTimeAsync(14_999);
  expect(tiles()).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(tiles()).toEqual(['b']);

  projects.a = projects.b!;
  await vi.advanceTimersByTimeAsync(2 * 60_000);
  icons.want([want('a')]);
  icons.stop();
  await vi.advanceTimersByTimeAsync(20_000);
  expect(tiles()).toEqual(['b']);
});

it('keeps the 40 newest tiles, and none that can’t be drawn', () => {
  const draw = () => new Uint8Array([1]);
  for (let count = 0; count < 42; count += 1) {
    vi.advanceTimersByTime(1);
    storeIcon(FOLDER, count === 41 ? '__proto__' : `key-${count}`, 'emoji:x', draw);
  }
  expect(tiles()).toHaveLength(40);
  expect(tiles()).not.toContain('key-1');
  expect(tiles()).toContain('__proto__');
  expect(storeIcon(FOLDER, '__proto__', 'emoji:x', draw)).toBe(false);
  expect(storeIcon(FOLDER, 'blank', 'emoji:x', () => null)).toBe(false);
  expect(files.get(`${FOLDER}index.json`)).not.toContain('blank');
});

it.each([
  ['emoji:🦊', { emoji: '🦊' }],
  ['DATA:image/svg+xml;charset=utf-8;base64,PHN2Zy8+', { svg: '<svg/>' }],
  ['data:image/svg+xml,%3Csvg%2F%3E', { svg: '<svg/>' }],
  ['data:image/svg+xml,%E0', null],
  ['data:image/png;base64,AAAA', { encoded: 'AAAA' }],
  ['https://example.com/a.png', null],
])('reads the picture of %s', (source, picture) => expect(pictureOf(source)).toEqual(picture));

it('has no folder outside the phone’s files', () => {
  expect([null, 'https://example.com/', 'file:///a/'].map(iconFolderOf)).toEqual([
    null,
    null,
    'file:///a/project-icons/',
  ]);
});
