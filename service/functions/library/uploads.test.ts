/*
 * Runs the upload functions against a test backend over real HTTP: `begin` gives an address or a
 * file that is already held, `send` posts the bytes there, and `finish` records them under the
 * storage id that came back. The cases cover bytes shared by several files, range requests and
 * planned failures. One backend serves all of them, and each test signs in under its own name.
 */
import { makeFunctionReference } from 'convex/server';
import { afterAll, beforeAll, expect, test } from 'vitest';

import { startTestBackend } from '../../backend/testing';
import { functions } from '..';

const begin = makeFunctionReference<'mutation'>('library/uploads:begin');
const finish = makeFunctionReference<'mutation'>('library/uploads:finish');
const discard = makeFunctionReference<'mutation'>('library/uploads:discard');
const createFolder = makeFunctionReference<'mutation'>('library/organize:createFolder');
const files = makeFunctionReference<'query'>('library/browse:files');
const usage = makeFunctionReference<'query'>('library/browse:usage');

let service: Awaited<ReturnType<typeof startTestBackend>>;
// `void` makes the hook resolve to undefined, because Vitest takes a function returned from
// `beforeAll` as a cleanup.
beforeAll(async () => void (service = await startTestBackend(functions)));
afterAll(() => service.close());

const file = { name: 'a.txt', type: 'text/plain', sha256: 'ab' };

/**
 * An answer that isn't JSON becomes an empty object, so a refusal can still be judged by its
 * status. A failing `fetch` still rejects, which the cut upload below depends on.
 */
async function send(url: string, body: string) {
  const answer = await fetch(url, { method: 'POST', headers: { 'content-type': 'text/plain' }, body });
  return { status: answer.status, ...((await answer.json().catch(() => ({}))) as { storageId?: string }) };
}

test('the same file is held once, and forgotten when it is discarded', async () => {
  const ana = service.client('ana');
  const first = await ana.mutation(begin, { ...file, size: 10 });
  // Asked for before the first upload is finished, since afterwards `begin` would answer `kept`
  // and give no second address.
  const second = await ana.mutation(begin, { ...file, size: 10 });
  const { storageId } = await send(first.url, '0123456789');
  const { file: held } = await ana.mutation(finish, { ...file, storageId });
  // Both were on their way before either had arrived.
  const late = await ana.mutation(finish, { ...file, storageId: (await send(second.url, '0123456789')).storageId });
  expect(late.file).toEqual(held);
  expect(await ana.mutation(begin, { ...file, size: 10 })).toEqual({ kind: 'kept', file: held });

  await ana.mutation(discard, { fileId: held.fileId });
  // With its last row gone the hash is unknown again, so the same file has to be uploaded anew.
  expect(await ana.mutation(begin, { ...file, size: 10 })).toMatchObject({ kind: 'upload' });
  expect((await fetch(`${service.url}/api/storage/${storageId}`)).ok).toBe(false);
});

test('a file stays where and as it was put, though its bytes lie there once', async () => {
  const client = service.client('dora');
  const [garden, house] = await Promise.all(['Garden', 'House'].map((name) => client.mutation(createFolder, { name })));
  const { url } = await client.mutation(begin, { ...file, folderId: garden, size: 10 });
  const { storageId } = await send(url, '0123456789');
  await client.mutation(finish, { ...file, folderId: garden, storageId });
  // The first two puts each add a row, for another folder and for another name. The third repeats
  // the first and must find that row, so three files remain, not four.
  for (const put of [{ folderId: house }, { folderId: house, name: 'b.txt' }, { folderId: house }]) {
    expect(await client.mutation(begin, { ...file, ...put, size: 10 })).toMatchObject({ kind: 'kept', file: { storageId } });
  }
  const list = async () => (await client.query(files, { view: 'all', paginationOpts: { numItems: 9, cursor: null } })).page;
  const places = (await list()).map(({ name, folderId }: { name: string; folderId: string }) => `${name} ${folderId}`).sort();
  expect(places).toEqual([`a.txt ${garden}`, `a.txt ${house}`, `b.txt ${house}`].sort());
  // Three rows share one stored body, so usage is 10 bytes and not 30.
  expect(await client.query(usage, {})).toMatchObject({ bytes: 10 });

  const isThere = async () => (await fetch(`${service.url}/api/storage/${storageId}`)).ok;
  // The bytes must outlive each discard but the last: they are there before all three and gone
  // after the third.
  for (const { id } of await list()) {
    expect(await isThere()).toBe(true);
    await client.mutation(discard, { fileId: id });
  }
  expect(await isThere()).toBe(false);
});

// The body has ten bytes, at positions 0 to 9, and both ends of a range count: 2-4 gives three
// characters. An end past the body is cut to 9, a start at 10 has nothing to give and answers 416,
// and a request for two ranges gets the whole body with 200.
test.each([
  ['bytes=2-4', 206, 'bytes 2-4/10', '234'],
  ['bytes=7-', 206, 'bytes 7-9/10', '789'],
  ['bytes=-2', 206, 'bytes 8-9/10', '89'],
  ['bytes=8-99', 206, 'bytes 8-9/10', '89'],
  ['bytes=10-', 416, 'bytes */10', ''],
  ['bytes=1-2,5-6', 200, null, '0123456789'],
])('%s of a stored file', async (range, status, content, body) => {
  // `finish` is not called here, so the hash stays unknown and each case gets an upload address of
  // its own.
  const { url } = await service.client('ben').mutation(begin, { ...file, size: 10 });
  const { storageId } = await send(url, '0123456789');
  const answer = await fetch(`${service.url}/api/storage/${storageId}`, { headers: { range } });
  expect([answer.status, answer.headers.get('content-range'), await answer.text()]).toEqual([status, content, body]);
});

test('uploads fail as planned, once each', async () => {
  const client = service.client('cem');
  // Each entry spoils one upload, in this order, which is why the four calls below must not run at
  // once. The fourth finds the list used up and succeeds.
  service.backend.switches.setUploads({ next: ['refuse', 'garble', 'cut'] }, 'cem');
  const upload = async () => send((await client.mutation(begin, { ...file, size: 1 })).url, 'a');
  expect((await upload()).storageId).toBeUndefined();
  // A garbled answer has a number where the storage id should be a string.
  expect((await upload()).storageId).toBe(7);
  await expect(upload()).rejects.toThrow();
  expect(await upload()).toMatchObject({ status: 200, storageId: expect.any(String) });
});
