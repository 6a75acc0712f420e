/*
 * Runs the version history end to end against a test backend. A backstage function seeds a
 * document with two versions by the assistant, then a client saves twice, lists the versions,
 * restores the first and reads the text's tail. Each step builds on the numbers left by the one
 * before, so their order matters.
 */
import { makeFunctionReference } from 'convex/server';
import { expect, it } from 'vitest';

import { backstage, functionsOf } from '../../backend/functions';
import { startTestBackend } from '../../backend/testing';
import { documents } from '../../chat/artifacts';
import { revise } from '../../chat/making';
import { functions } from '../index';

const query = (name: string) => makeFunctionReference<'query'>(name);
const mutation = (name: string) => makeFunctionReference<'mutation'>(name);

const add = backstage({}, (ctx) => {
  // Starts at version 1 with two lines; the revision below adds a third line as version 2.
  const { id } = ctx.db.add(documents, { createdAt: 0, title: 'Tea', content: 'one\ntwo', format: 'markdown', shortId: 'tea', version: 1 });
  revise(ctx, { documentId: id }, 'one\ntwo\nthree', { by: 'assistant', how: 'edited' });
  return id;
});

it('keeps versions: what a person types in one sitting is one, and an earlier one can come back', async () => {
  const service = await startTestBackend(new Map([...functions, ...functionsOf({ tea: { add } })]));
  const client = service.client('ana');
  const outcome = service.backend.backstage('tea.add', {}, { account: 'ana', origin: service.url });
  const documentId = (outcome as { value: string }).value;
  const save = (content: string) => client.mutation(mutation('documents:updateDocumentContent'), { documentId, content });
  const list = () => client.query(query('versions/history:list'), { thing: { documentId } });

  await save('one\ntwo\nthree!');
  // Follows the first save at once, so both fold into version 3 and the list has three entries,
  // not four.
  await save('one\ntwo\nthree!!');
  const versions = await list();
  expect(versions).toMatchObject([
    { number: 3, by: 'user', how: 'edited' },
    { number: 2, by: 'assistant', how: 'edited' },
    { number: 1, by: 'assistant', how: 'written' },
  ]);
  // The list is newest first, so index 2 is version number 1.
  await client.mutation(mutation('versions/history:restore'), { versionId: versions[2].id });
  expect((await list())[0]).toMatchObject({ number: 4, how: 'restored', restoredFrom: 1 });
  // Version 1 was `one\ntwo`: two lines in total, the last of them `two`. This shows that the text
  // came back, not just the entry.
  expect(await client.query(query('documents:getDocumentTail'), { documentId, lines: 1 })).toEqual({ total: 2, lines: ['two'] });
  await service.close();
});
