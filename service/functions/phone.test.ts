/*
 * Runs two accounts, ana and ben, against one test backend to check what they share and what stays
 * apart. A service is started before each test and closed after it. The tests call functions by
 * name as a client would, and look at the stored push state through the backstage helper.
 */
import { makeFunctionReference } from 'convex/server';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { functions } from '.';
import { startTestBackend } from '../backend/testing';

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeEach(async () => (service = await startTestBackend(functions)));
afterEach(() => service.close());

/**
 * Gives the failure message in place of the value instead of throwing, so a failed call shows up
 * in the toEqual comparison.
 */
const backstage = (account: string, name: string) => {
  const outcome = service.backend.backstage(name, {}, { account, origin: '' });
  return outcome.success ? outcome.value : outcome.message;
};

test('a phone’s push token belongs to the account that registered it last', async () => {
  const [register, unregister] = ['push:register', 'push:unregister'].map((name) => makeFunctionReference<'mutation'>(name));
  const [ana, ben] = [service.client('ana'), service.client('ben')];
  await ana.mutation(register!, { token: 'phone', platform: 'ios' });
  await ben.mutation(register!, { token: 'phone', platform: 'ios' });
  // Ben's registration has replaced Ana's row under the same token, so this call must leave his
  // row alone.
  await ana.mutation(unregister!, { token: 'phone' });
  expect(backstage('ana', 'push.known')).toEqual({ tokens: [], watching: [] });
  expect(backstage('ben', 'push.known')).toEqual({ tokens: ['phone'], watching: [] });
});

test('a wallpaper photo is uploaded once, listed before its adding is answered, and only its owner can add it', async () => {
  const [generateUploadUrl, addImage, removeImage] = ['generateUploadUrl', 'addImage', 'removeImage'].map((name) => makeFunctionReference<'mutation'>(`appearance/account:${name}`));
  const ana = service.client('ana');
  // Collects the image urls of each update, newest last, so at(-1) is the list as the client last
  // saw it.
  const seen: string[][] = [];
  ana.onUpdate(makeFunctionReference<'query'>('appearance/account:get'), {}, ({ images }: { images: { url: string }[] }) => seen.push(images.map(({ url }) => url)));

  const address = (await ana.mutation(generateUploadUrl!, {})) as string;
  const upload = () => fetch(address, { method: 'POST', headers: { 'Content-Type': 'image/webp' }, body: 'picture' });
  const { storageId } = (await (await upload()).json()) as { storageId: string };
  // The upload address is spent after one use, so posting to it again has to fail.
  expect((await upload()).ok).toBe(false);
  await expect(service.client('ben').mutation(addImage!, { storageId })).rejects.toMatchObject({ data: expect.any(String) });

  const { url } = (await ana.mutation(addImage!, { storageId })) as { url: string };
  // There is no waiting here: the new list must have arrived by the time the mutation resolves.
  // The removal below is polled for instead.
  expect(seen.at(-1)).toEqual([url]);
  const stored = await fetch(url);
  expect([await stored.text(), stored.headers.get('content-type'), stored.headers.get('access-control-allow-origin')]).toEqual(['picture', 'image/webp', '*']);
  await ana.mutation(removeImage!, { storageId });
  await vi.waitFor(() => expect(seen.at(-1)).toEqual([]));
});
