/*
 * Checks on a test backend that forgetting everything also ends a running memory sync, whose next
 * chats are read by delayed steps.
 */
import { makeFunctionReference } from 'convex/server';
import { expect, test } from 'vitest';

import { functions } from '.';
import { startTestBackend } from '../backend/testing';

test('no chat comes back into memory that was being synced when everything was forgotten', async () => {
  const service = await startTestBackend(functions);
  service.backend.setPace(20);
  const client = service.client('ana');
  const act = (name: string, args = {}) => client.action(makeFunctionReference<'action'>(name), args);
  // The sync has to be running first, or there would be no delayed step left to bring a chat back.
  await act('memoryIndex:start');
  await act('userMemory:forgetEverything');
  // Far longer than the next chats would take.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(await act('userMemory:listSources', { page: 1 })).toMatchObject({ totalItems: 0 });
  expect(await client.query(makeFunctionReference<'query'>('memoryIndex:getStatus'), {})).toMatchObject({ isRunning: false });
  await service.close();
});
