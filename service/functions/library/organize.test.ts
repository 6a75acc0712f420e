/*
 * Renames, favorites and shares a file id that isn't there, and expects the same sentence from all
 * three.
 */
import { makeFunctionReference } from 'convex/server';
import { afterAll, beforeAll, expect, test } from 'vitest';

import { startTestBackend } from '../../backend/testing';
import { functions } from '..';

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeAll(async () => void (service = await startTestBackend(functions)));
afterAll(() => service.close());

const gone = { kind: 'file', id: 'gone' };

test.each([
  ['library/organize:rename', { item: gone, name: 'Tides' }],
  ['library/organize:favorite', { items: [gone], favorite: true }],
  ['library/share:start', { fileId: 'gone' }],
])('%s has words for what another device has deleted', async (name, args) => {
  const call = service.client('ana').mutation(makeFunctionReference<'mutation'>(name), args);
  // `data` is what a ConvexError carries to the client, so a plain Error would fail here.
  await expect(call).rejects.toMatchObject({ data: 'It isn’t in your library any more.' });
});
