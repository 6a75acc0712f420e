import { expect, it } from 'vitest';

import { button, openSignedIn, say, service } from './app';

it('puts the work of a finished reply away behind one row, which opens the list of it', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show python');

  await page.getByRole('button', { name: /Shows the work\.$/ }).click();
  await button(page, 'Ran code').click();
  await page.getByText('Didn’t keep tracks.gpx (2.0 MB): too large to keep').waitFor();
  await page.getByText('Three stages, 380 km. Now the heights.').last().waitFor();

  // The sheet stands at half its height, and a wheel still gets to the end of the list.
  const last = page.getByRole('dialog').getByText('Code hit an error').last();
  await page.mouse.move(195, 700);
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 2000);
      const { y, height } = (await last.boundingBox())!;
      return y + height;
    })
    .toBeLessThan(844);

  // After a reload there is no work to list.
  await page.reload();
  await page.getByRole('textbox', { name: 'Message' }).waitFor();
  await expect.poll(() => new URL(page.url()).pathname).toBe('/');
});

it('opens a file that the list of work names over that list', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show work');
  await page.getByRole('button', { name: /Shows the work\.$/ }).click();

  await page.getByRole('dialog').getByText('settings.ts', { exact: true }).click();
  const title = page.getByRole('heading', { name: 'settings.ts' });
  await title.waitFor();
  await button(page, 'Close').click();
  await title.waitFor({ state: 'detached' });
  await page.getByRole('dialog').getByText('Learned Mending lamps', { exact: true }).waitFor();
});
