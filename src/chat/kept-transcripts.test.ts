import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { deleteEveryKeptFile, deleteKeptFile, readKeptFile, writeKeptFile } from '@/foundation/kept-files';
import type { ServerRow } from '@/message/server-row';
import { cacheFiles } from '@/platform/files';

import {
  forgetKeptTranscripts,
  forgetTranscripts,
  forgetUnlisted,
  hasKeptTranscript,
  keepTranscript,
  keptAt,
  keptTranscript,
} from './kept-transcripts';

vi.mock('@clerk/expo', () => ({}));

const row = (fields: Partial<ServerRow> = {}): ServerRow => ({
  id: 'm',
  role: 'user',
  content: 'Hi',
  createdAt: 1,
  ...fields,
});
const WRITTEN = 600;

beforeEach(() => void vi.useFakeTimers({ now: 1000 }));
afterEach(() => {
  forgetKeptTranscripts();
  deleteEveryKeptFile();
  vi.useRealTimers();
});

function keep(threadId: string, ...rows: ServerRow[]) {
  keepTranscript('ana', threadId, rows);
  vi.advanceTimersByTime(WRITTEN);
}

it('keeps the last settled rows, for the one who kept them, also after a restart', () => {
  keepTranscript('ana', 't', [row()]);
  vi.advanceTimersByTime(300);
  keepTranscript('ana', 't', [row(), row({ role: 'assistant', status: 'error' })]);
  vi.advanceTimersByTime(300);
  expect(hasKeptTranscript('ana', 't')).toBe(false);
  vi.advanceTimersByTime(2 * WRITTEN);
  forgetKeptTranscripts();
  expect(keptTranscript('ana', 't')).toHaveLength(2);
  expect(keptAt('ana', 't')).toBe(1900);
  expect(keptTranscript('ben', 't')).toBeUndefined();
});

it.each<[string, string, ServerRow[]]>([
  ['a reply that is being written', 't', [row({ role: 'assistant', status: 'streaming' })]],
  ['an id that could be a path', '../t', [row()]],
  ['an empty thread', 't', []],
])('keeps nothing of %s', (_, threadId, rows) => {
  keep(threadId, ...rows);
  expect(hasKeptTranscript('ana', threadId)).toBe(false);
});

it('hides in a copy what the app said on the user’s behalf', () => {
  keep('t', row(), row({ id: 'auto', auto: true }));
  expect(keptTranscript('ana', 't')).toEqual([row()]);
});

it('forgets the copy that was kept longest ago', () => {
  for (let index = 0; index <= 40; index += 1) keep(`t${index}`, row());
  expect([hasKeptTranscript('ana', 't0'), hasKeptTranscript('ana', 't1')]).toEqual([false, true]);
  expect(readKeptFile('t-t0')).toBeUndefined();
});

it('does without a copy that is too large', () => {
  const room = 600_000 - JSON.stringify({ owner: 'ana', rows: [row({ content: '' })] }).length;
  keep('t', row({ content: 'x'.repeat(room) }));
  expect(hasKeptTranscript('ana', 't')).toBe(true);
  keep('t', row({ content: 'x'.repeat(room + 1) }));
  expect(hasKeptTranscript('ana', 't')).toBe(false);
  expect(readKeptFile('t-t')).toBeUndefined();
});

it('leaves nothing of a forgotten thread, not even of a write that waited', () => {
  keep('t', row());
  keepTranscript('ana', 't', [row()]);
  forgetTranscripts(['t']);
  vi.runAllTimers();
  expect(readKeptFile('t-t')).toBeUndefined();
  expect(readKeptFile('transcripts-v2')).toEqual([]);
});

it('leaves nothing of a thread that was deleted, on this phone or another one', () => {
  for (const id of ['a', 'b']) keep(id, row());
  forgetUnlisted('ben', []);
  forgetUnlisted('ana', [{ id: 'b' }]);
  expect(['a', 'b'].map((id) => hasKeptTranscript('ana', id))).toEqual([false, true]);
  expect(readKeptFile('t-a')).toBeUndefined();
});

it('looks through no files when the list changes and no thread has gone', () => {
  keep('a', row());
  const list = vi.spyOn(cacheFiles, 'list');
  const read = vi.spyOn(cacheFiles, 'read');
  forgetUnlisted('ana', [{ id: 'a' }]);
  expect([list, read].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
});

it('does not trust a damaged copy', () => {
  keep('t', row());
  writeKeptFile('t-t', JSON.stringify({ owner: 'ana', rows: [{ ...row(), id: 7 }] }));
  expect(keptTranscript('ana', 't')).toBeUndefined();
  writeKeptFile('t-t', JSON.stringify({ owner: 'ben', rows: [row()] }));
  expect(keptTranscript('ana', 't')).toBeUndefined();
});

/** The module as another tab of the browser has it. */
async function otherTab() {
  vi.resetModules();
  return import('./kept-transcripts');
}

it('leaves the copies of another tab in the index, and nothing of a thread that only the other tab knows', async () => {
  keep('a', row());
  const other = await otherTab();
  for (const id of ['b', 'c']) other.keepTranscript('ana', id, [row()]);
  vi.advanceTimersByTime(WRITTEN);
  forgetTranscripts(['b']);
  expect(readKeptFile('t-b')).toBeUndefined();
  expect(readKeptFile('transcripts-v2')).toMatchObject([{ id: 'c' }, { id: 'a' }]);
  keep('d', row());
  expect(readKeptFile('transcripts-v2')).toMatchObject([{ id: 'd' }, { id: 'c' }, { id: 'a' }]);
});

it('clears at the start what no index names', async () => {
  keep('a', row());
  writeKeptFile('t-left', 'Words of a thread that was locked');
  const next = await otherTab();
  expect(next.hasKeptTranscript('ana', 'a')).toBe(true);
  expect(readKeptFile('t-left')).toBeUndefined();
});

it('fetches a copy again that has made room for something else', async () => {
  keep('a', row());
  deleteKeptFile('t-a');
  expect((await otherTab()).keptAt('ana', 'a')).toBeUndefined();
});
