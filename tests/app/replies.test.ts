import { expect, it } from 'vitest';

import { button, openSignedIn, say, service, threadRow } from './app';

it('puts the work of a reply away behind one row, which is there again when the thread is opened later', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 4 });
  await say(page, 'show steps');
  const note = page.getByText('Let me find out how long');
  await note.waitFor();
  const worked = page.getByRole('button', { name: /Shows the work/ });
  const label = await worked.getAttribute('aria-label');
  await note.waitFor({ state: 'detached' });

  await page.reload();
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Walking from Lisbon to Porto').click();
  await page.getByText('18th day').waitFor();
  expect(await worked.getAttribute('aria-label')).toBe(label);
  expect(await note.count()).toBe(0);
});

it('brings the words of a failed reply back when it is carried on', async () => {
  const { page } = await openSignedIn();
  await say(page, 'show error');
  await page.getByText('Something went wrong.').waitFor();
  await button(page, 'Try again').click();
  await page.getByText(/^This reply begins as any other does.*goes on to its end\.$/s).waitFor();
  expect(await page.getByText('Something went wrong.').count()).toBe(0);
});

it('leaves a long list in its place when a finger opens it', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 20 });
  await say(page, 'show stack');
  await button(page, 'Retry').waitFor();
  // The reply counts as being written for a moment longer, and nothing is followed then.
  await page.waitForTimeout(1000);
  const title = button(page, 'Changed 200 files');
  const { y } = (await title.boundingBox())!;
  await title.tap();
  await button(page, 'Changed page-15.ts').waitFor();
  // The way to the end would take a moment.
  await page.waitForTimeout(500);
  expect((await title.boundingBox())!.y).toBeCloseTo(y, 0);
});
