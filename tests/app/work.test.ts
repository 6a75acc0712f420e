import { expect, it } from 'vitest';

import { newAccount, openApp, service, signIn } from './app';

it('puts the work of a finished reply away behind one row, which opens the list of it', async () => {
  const account = await newAccount();
  const page = await openApp();
  await signIn(page, account);
  await service('pace', { account: account.email, pace: 10 });
  await page.getByRole('textbox', { name: 'Message' }).fill('show python');
  await page.getByRole('button', { name: 'Send', exact: true }).click();

  await page.getByRole('button', { name: /Shows the work\.$/ }).click();
  await page.getByRole('button', { name: 'Ran code', exact: true }).click();
  await page.getByText('Didn’t keep tracks.gpx (2.0 MB): too large to keep').waitFor();
  await page.getByText('Three stages, 380 km. Now the heights.').last().waitFor();

  // After a reload there is no work to list.
  await page.reload();
  await page.getByRole('textbox', { name: 'Message' }).waitFor();
  await expect.poll(() => new URL(page.url()).pathname).toBe('/');
});
