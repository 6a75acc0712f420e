/*
 * Opens addresses directly, as a link from outside would, and follows them until the app is home
 * again. The redeem link has to survive a sign-in on its way, and the update page runs through a
 * failure and a success in its demo. Both tests end by reading the address, not just the screen.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { newAccount, openApp, signIn } from './app';

/**
 * Leaves the query out, so '/update?demo=fail' reads as '/update'.
 */
const pathOf = (page: Page) => new URL(page.url()).pathname;

it('opens a redeem link after the sign-in that it has to wait for, and closes it onto home', async () => {
  // The code stands between two encoded spaces. The later visit names it without them and is told
  // that it was used, so both count as the same code.
  const page = await openApp('/redeem/%20month%20');
  await page.waitForURL('**/sign-in');
  await signIn(page, await newAccount());
  await page.getByRole('heading', { name: 'Brenn for 30 days' }).waitFor();
  await page.getByRole('button', { name: 'Redeem' }).click();
  await page.getByRole('heading', { name: /^Brenn is yours until / }).waitFor();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect.poll(() => pathOf(page)).toBe('/');

  await page.goto('/redeem/month');
  await page.getByRole('heading', { name: 'You already have this' }).waitFor();
  await page.getByRole('button', { name: 'Done' }).click();
  // It slides away, and leaves nothing of the code in the address.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // The whole address this time: after the port there may be one slash and nothing more, no query
  // either.
  await expect.poll(() => page.url()).toMatch(/:\d+\/$/);
});

it('has no update to offer, but plays one that fails and then succeeds, and goes home by itself', async () => {
  const page = await openApp('/email');
  await signIn(page, await newAccount());
  await page.waitForURL((url) => url.pathname === '/');
  await page.goto('/update');
  await expect.poll(() => pathOf(page)).toBe('/');

  await page.goto('/update?demo=fail');
  await page.getByRole('button', { name: 'Update' }).click();
  await page.getByRole('progressbar', { name: /^\d+% downloaded$/ }).waitFor();
  await page.getByRole('heading', { name: "Couldn't update" }).waitFor();
  // The demo fails once only. The same button path now leads to the restart, and from there home
  // without a press.
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('progressbar', { name: 'Restarting Korvu' }).waitFor();
  await expect.poll(() => pathOf(page)).toBe('/');
  await page.getByRole('heading', { name: 'Updating Korvu' }).waitFor({ state: 'detached' });
});
