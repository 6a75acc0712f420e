/*
 * Takes people through a change of plan, by way of the provider's window or by a direct switch,
 * and breaks the connection around the charge. The tests set the account's standing through the
 * service first, act on the page, and then ask the service what was charged. That list must hold
 * one entry however often a button had to be pressed.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, goBack, openSignedIn, service } from './app';

const run = (account: string, call: string, args: object = {}) => service('run', { account, call, args });

/** Presses a button on the provider's page and closes its window. */
async function onProviderPage(page: Page, open: () => Promise<void>, label: string) {
  // Waiting and opening start together, because a window that opened before the wait began would
  // be missed.
  const [provider] = await Promise.all([page.context().waitForEvent('page'), open()]);
  await provider.getByRole('button', { name: label }).click();
  await provider.getByText('You can close this window.').waitFor();
  await provider.close();
}

it('lets a person go on whom a limit has stopped, and every open page knows', async () => {
  const { page, account } = await openSignedIn();
  await run(account, 'billing.stand', { standing: 'tolvi', block: 'tolvi_exhausted' });
  const other = await page.context().newPage();
  await other.goto('/pricing');
  await button(other, 'Upgrade to Quask').waitFor();

  await page.bringToFront();
  const stopped = page.getByText('You’ve used this week’s free usage').first();
  await stopped.waitFor();
  await button(page, 'Upgrade').click();
  await onProviderPage(page, () => button(page, 'Upgrade to Quask').click(), 'Cancel');
  // A canceled payment has to leave the button usable, or the person could not try again.
  await expect.poll(() => button(page, 'Upgrade to Quask').isEnabled()).toBe(true);
  // The page may have been paid and closed: that is looked into before another one opens.
  const again = async () => {
    await button(page, 'Upgrade to Quask').click();
    await button(page, 'OK').click();
  };
  await onProviderPage(page, again, 'Pay');

  // The first tab made the purchase and the other was only left open, yet both must show the new
  // plan, and as the one current plan.
  for (const each of [page, other]) {
    await button(each, 'Downgrade to Brenn').waitFor();
    expect(await each.getByLabel('Your current plan').count()).toBe(1);
  }
  await goBack(page);
  await stopped.waitFor({ state: 'detached' });
  // Two windows were opened, but the canceled one cost nothing.
  expect(await run(account, 'autumn.charged')).toEqual([{ productId: 'quask', cents: 1200 }]);
});

it.each(['before', 'after'])('charges once when the connection breaks %s the charge', async (when) => {
  const { page, account } = await openSignedIn();
  await run(account, 'billing.stand', { standing: 'active' });
  await page.goto('/upgrade');
  const change = async () => {
    await button(page, 'Upgrade to Dorrin').click();
    await button(page, 'Switch to Dorrin').click();
  };
  // The break is set up before the buttons are pressed, since it has to meet the very next charge.
  await service('cut', { account, call: 'autumn.attach', when });
  await change();
  // Broken before the charge, nothing was paid, and the person is told to check and goes through
  // the steps again. Broken after it, only the answer was lost, and the page must find the new
  // plan by itself. Both ways end with the same message and one charge.
  if (when === 'before') {
    await page.getByText('The connection was lost. Check your balance before you try again.').waitFor();
    await button(page, 'OK').click();
    await button(page, 'Upgrade to Dorrin').click();
    await button(page, 'OK').click();
    await button(page, 'Switch to Dorrin').click();
  }
  await page.getByText('Your plan is now Dorrin.').waitFor();
  expect(await run(account, 'autumn.charged')).toHaveLength(1);
});

it('tells of a usage reset once, and leads to the usage page', async () => {
  const { page, account } = await openSignedIn();
  await run(account, 'admin.noticeReset', { message: 'A fresh week for you.' });
  await page.getByText('A fresh week for you.').waitFor();
  await button(page, 'Check usage').click();
  // The press has to lead to the usage section itself, not just to the settings.
  await page.waitForURL('**/settings?section=usage');
});
