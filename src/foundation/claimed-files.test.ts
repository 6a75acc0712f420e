import { expect, it, vi } from 'vitest';

import { lastingFiles } from '@/platform/files';

import { claimedFiles, forgetForGood } from './claimed-files';
import { forgetUser } from './forget-user';

const { claims } = vi.hoisted(() => ({ claims: [] as { grant: () => void; letGo: () => void }[] }));
vi.mock('@/platform/claims', () => ({
  claim: () => new Promise((resolve) => {
    const letGo = vi.fn();
    claims.push({ grant: () => resolve(letGo), letGo });
  }),
}));

it('waits once for what another tab holds, and leaves it alone when the person has left meanwhile', async () => {
  const files = claimedFiles('outbox-v1');
  lastingFiles.write('outbox-v1/ana/one', 'words');
  const take = vi.fn();
  // Each return to the tab is another look.
  for (let look = 0; look < 3; look += 1) files.namesOf('ana').forEach((name) => files.takeOver(name, take));
  expect(claims).toHaveLength(1);

  forgetUser();
  claims[0]!.grant();
  await vi.waitFor(() => expect(claims[0]!.letGo).toHaveBeenCalled());
  expect(take).not.toHaveBeenCalled();

  files.takeOver('one', take);
  claims[1]!.grant();
  await vi.waitFor(() => expect(take).toHaveBeenCalledOnce());
  expect(claims[1]!.letGo).not.toHaveBeenCalled();
});

it('keeps nothing for a person whose account is gone, whatever another tab still writes for them', () => {
  const files = claimedFiles('begun-v1');
  for (const owner of ['ana', 'ben']) files.write(files.pathOf(owner, 'one'), 'words');
  forgetForGood('ana');
  files.write(files.pathOf('ana', 'two'), 'words');
  expect(['ana', 'ben'].map(files.namesOf)).toEqual([[], ['one']]);
});
