/*
 * Runs the project and temporary chat functions by name against a backend started anew for each
 * test, so no test sees another's rows. `ask` queries and `tell` mutates as the account ana, while
 * `send` begins a thread through a message and hands back the ids that the later calls need. The
 * last test also looks behind the client, at what is stored.
 */
import { makeFunctionReference } from 'convex/server';
import { afterEach, beforeEach, expect, test } from 'vitest';

import { functions } from '.';
import { startTestBackend } from '../backend/testing';

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ReturnType<(typeof service)['client']>;
beforeEach(async () => {
  service = await startTestBackend(functions);
  client = service.client('ana');
});
afterEach(() => service.close());

const ask = (name: string, args = {}) => client.query(makeFunctionReference<'query'>(name), args);
const tell = (name: string, args: object) => client.mutation(makeFunctionReference<'mutation'>(name), args);
const send = (about: object) =>
  tell('messages:sendUserMessage', { content: 'show long', options: { model: 'Auto', search: true, thinking: false }, ...about }) as Promise<{ threadId: string; userMessageId: string }>;

test('a thread begins in a project, branches off within it, and outlives it', async () => {
  const project = await tell('folders:createFolder', { name: 'Boat' });
  const { threadId, userMessageId: messageId } = await send({ project });
  const threads = () => ask('threads:listForCurrentUser') as Promise<{ id: string; folderId?: string }[]>;
  // The branch is given no project, yet both threads must be listed under the one that the first
  // began in.
  await tell('threads:branchThread', { threadId, messageId });
  expect((await threads()).map(({ folderId }) => folderId)).toEqual([project, project]);
  await tell('folders:deleteFolder', { folderId: project });
  expect(await ask('folders:listForCurrentUser')).toEqual([]);
  expect((await threads()).map(({ folderId }) => folderId)).toEqual([undefined, undefined]);
});

// If the order were the number of projects, E would get 2 after the deletions, the same as C and
// below D with 3, and so would not come last.
test('a new project comes last, also when earlier ones were deleted', async () => {
  const ids: unknown[] = [];
  for (const name of ['A', 'B', 'C', 'D']) ids.push(await tell('folders:createFolder', { name }));
  for (const folderId of ids.slice(0, 2)) await tell('folders:deleteFolder', { folderId });
  await tell('folders:createFolder', { name: 'E' });
  expect(await ask('folders:listForCurrentUser')).toMatchObject([{ name: 'C' }, { name: 'D' }, { name: 'E' }]);
});

test('only the temporary chat that is named is deleted, in the midst of its reply', async () => {
  const [left, other, kept] = await Promise.all([send({ incognito: true }), send({ incognito: true }), send({})]);
  // Without a thread id nothing may go: `other` is temporary too and must still be there at the
  // end. `kept` is named below but isn't temporary, so it stays as well.
  await tell('threads:purgeIncognito', {});
  for (const { threadId } of [left, kept]) await tell('threads:purgeIncognito', { threadId });
  await expect(ask('messages:listForThread', left)).rejects.toThrow();
  for (const { threadId } of [other, kept]) expect(await ask('messages:listForThread', { threadId })).toHaveLength(2);
});

test('what is made in a temporary chat stays out of the library, and goes with it', async () => {
  service.backend.setPace(1000);
  const { threadId } = await send({ incognito: true, content: 'show document' });
  const texts = () => service.backend.backstage('documents.texts', {}, { account: 'ana', origin: service.url });
  const none = { success: true, value: {} };
  // Waits until the document exists. Otherwise the empty library below would prove nothing.
  await expect.poll(texts).not.toEqual(none);
  expect(await ask('library/browse:documents', { view: 'all', paginationOpts: { numItems: 9, cursor: null } })).toMatchObject({ page: [] });
  await tell('threads:purgeIncognito', { threadId });
  // Not polled: the text must be gone as soon as the purge has returned.
  expect(texts()).toEqual(none);
});
