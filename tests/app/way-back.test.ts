import { expect, it } from 'vitest';

import { button, CODE, goBack, hasFocus, openApp, openSignedIn, PASSWORD, pressesCount, say, service } from './app';

it('the way back of a browser takes one thing at a time off the thread, and leaves what is below as it was', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show document');
  await page.getByText('The sign goes on the door.').waitFor();
  await page.getByRole('textbox', { name: 'Message' }).fill('Not yet sent');

  const sheet = page.getByRole('heading', { name: 'Running an open workshop' });
  await button(page, 'Open Running an open workshop').click();
  await sheet.waitFor();
  await goBack(page);
  await sheet.waitFor({ state: 'detached' });

  // Its page has keys of its own, and lets go of this one.
  await button(page, 'Open Running an open workshop').click();
  await page.frameLocator('iframe').last().getByRole('textbox', { name: 'Document' }).click();
  await page.keyboard.press('Escape');
  await sheet.waitFor({ state: 'detached' });

  await button(page, 'Open sidebar').click();
  await button(page, 'Settings').click();
  await button(page, 'Profile').click();
  await page.getByRole('heading', { name: 'Profile' }).waitFor();
  await goBack(page);
  await page.getByRole('heading', { name: 'Settings' }).waitFor();
  await page.getByRole('heading', { name: 'Profile' }).waitFor({ state: 'detached' });

  // Closed by its own button, the sheet takes only its own entries of the history along.
  await button(page, 'Close').click();
  await page.waitForURL((url) => url.pathname === '/');
  await page.waitForTimeout(500);
  const toChat = button(page, 'Back to Chat').and(page.locator(':not([inert] *)'));
  expect(await toChat.count()).toBe(1);
  await goBack(page);
  await toChat.waitFor({ state: 'detached' });
  expect(await page.getByRole('textbox', { name: 'Message' }).inputValue()).toBe('Not yet sent');
});

it('the way back keeps the address of what shows after a sheet was reloaded and closed', async () => {
  const { page } = await openSignedIn();
  await button(page, 'Open sidebar').click();
  await button(page, 'Settings').click();
  await page.getByRole('heading', { name: 'Settings' }).waitFor();
  await page.reload();
  await button(page, 'General').click();
  await page.getByRole('heading', { name: 'General' }).waitFor();
  await goBack(page);
  await button(page, 'Close').click();
  await page.waitForURL((url) => url.pathname === '/');
  await button(page, 'Add photos, files and more').click();
  const files = button(page, 'Files');
  await files.waitFor();
  await goBack(page);
  await files.waitFor({ state: 'detached' });
  expect(new URL(page.url()).pathname).toBe('/');
});

it('the keys are where they were once a sheet has gone', async () => {
  const { page } = await openSignedIn({ viewport: { width: 1000, height: 900 }, hasTouch: false });
  const settings = button(page, 'Settings');
  for (const open of [() => settings.press('Enter'), () => settings.click()]) {
    await open();
    await page.getByRole('heading', { name: 'Settings' }).waitFor();
    await page.keyboard.press('Escape');
    await expect.poll(() => hasFocus(settings)).toBe(true);
  }
});

it('leads nobody who has just signed up away from what they write', async () => {
  const page = await openApp();
  await button(page, 'Sign up').click();
  await page.getByLabel('Email').fill(`back-${Date.now()}@example.com`);
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
  await button(page, 'Create account').click();
  await page.getByLabel('Verification code').fill(CODE);
  const message = page.getByRole('textbox', { name: 'Message' });
  await message.fill('Not yet sent');
  await goBack(page);
  await page.waitForTimeout(500);
  expect(await message.inputValue()).toBe('Not yet sent');
});

it('keys go one step back at a time through sheets, and on where they were', async () => {
  const { page, account } = await openSignedIn({ hasTouch: false });
  await service('run', { account, call: 'billing.stand', args: { standing: 'tolvi' } });
  const focused = () =>
    page.evaluate(() => document.activeElement?.getAttribute('aria-label') ?? document.activeElement?.textContent ?? null);
  await button(page, 'Open sidebar').waitFor();
  await page.keyboard.press('Tab');
  const places = [/^Open sidebar$/, /^Settings$/, /^Billing/, /^Compare plans/];
  for (const name of places) {
    await page.getByRole('button', { name }).and(page.locator(':not([inert] *)')).last().focus();
    await pressesCount(page);
    await page.keyboard.press('Enter');
  }
  await page.getByRole('dialog', { name: 'Plans' }).waitFor();
  for (const place of places.toReversed()) {
    await page.keyboard.press('Escape');
    await expect.poll(focused).toMatch(place);
  }
});
