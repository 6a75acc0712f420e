import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, DOT, newAccount, openApp, pick, service, signIn, type Account } from './app';

/** A browser of its own on a page of settings. */
async function openSettings(account: Account, section: string, page = '') {
  const browser = await openApp();
  await signIn(browser, account);
  await browser.getByRole('textbox', { name: 'Message' }).waitFor();
  await browser.goto(`/settings?section=${section}${page && `&page=${page}`}`);
  return browser;
}

const run = (account: Account, call: string, args: object = {}) => service('run', { account: account.email, call, args });
const toggle = (page: Page, name: string) => page.getByRole('switch', { name });
const isOn = (page: Page, name: string) => toggle(page, name).getAttribute('aria-checked');

it('keeps a look for each background, and the photos for every browser', async () => {
  const account = await newAccount();
  const page = await openSettings(account, 'personalization');
  const other = await openSettings(account, 'personalization');
  const radio = (name: string) => page.getByRole('radio', { name });
  await radio('Dusk').click();
  await radio('Cherry').click();
  await radio('Mist').click();
  await radio('Ocean').click();
  await radio('Dusk').click();
  await expect.poll(() => radio('Cherry').isChecked()).toBe(true);

  await pick(page, button(page, 'Choose photo'), { name: 'dot.png', mimeType: 'image/png', buffer: DOT });
  await expect.poll(() => radio('Your photo 1').isChecked()).toBe(true);
  await other.getByRole('radio', { name: 'Your photo 1' }).click();
  await button(page, 'Remove this photo').click();
  await expect.poll(() => other.getByRole('radio', { name: 'None' }).isChecked()).toBe(true);
});

it('adds, finds, edits and forgets memories, and says what was refused', async () => {
  const account = await newAccount();
  const page = await openSettings(account, 'memory');
  const other = await openSettings(account, 'memory');
  await toggle(page, 'Use memory').click();
  await expect.poll(() => isOn(other, 'Use memory')).toBe('false');

  await button(page, 'Add memory').click();
  await page.getByPlaceholder("I'm allergic").fill('Sails on Fridays');
  await service('fail', { account: account.email, call: 'userMemory.addMemory', words: 'The notebook is full.', typed: true });
  await button(page, 'Save').click();
  await page.getByText('The notebook is full.').waitFor();
  await button(page, 'Save').click();
  const search = page.getByPlaceholder('Search memories');
  await search.fill('sails');
  await page.getByRole('button', { name: /^Sails on Fridays/ }).click();
  const field = page.getByPlaceholder('What should Korvu remember?');
  await field.fill('Sails on Mondays');
  await button(page, 'Save').click();
  await field.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: /^Sails on Mondays/ }).waitFor();
  await other.getByRole('button', { name: /^Sails on Mondays/ }).waitFor();
  await button(page, 'Forget').focus();
  await page.keyboard.press('Enter');
  await page.getByText('No memories match “sails”.').waitFor();
});

it('can be left without a connection, and is right again with one', async () => {
  const account = await newAccount();
  const page = await openSettings(account, 'models');
  await page.getByText('Heron Plus').waitFor();
  await button(page, 'Back').click();
  await page.context().setOffline(true);
  await service('cut', { account: account.email });
  await page.getByRole('button', { name: /^Memory/ }).click();
  await page.getByText("We couldn't reach Korvu.").first().waitFor();
  await button(page, 'Back').click();
  await page.getByRole('button', { name: /^Memory/ }).click();
  await page.context().setOffline(false);
  await page.getByText('Is allergic to shellfish').waitFor();
  expect(await page.getByText("We couldn't reach Korvu.").count()).toBe(0);
});

it('connects plans and keys of other makers, and tells every browser', async () => {
  const account = await newAccount();
  const page = await openSettings(account, 'models', 'models/subscription:tarn');
  const other = await openSettings(account, 'models');
  await button(page, 'Connect').click();
  const opened = page.context().waitForEvent('page');
  await button(page, 'Open sign-in page').click();
  const maker = await opened;
  const code = await maker.locator('strong').innerText();
  await maker.close();
  await page.getByPlaceholder('Code').fill('wrong');
  await button(page, 'Connect').click();
  await page.getByText('That code didn’t work. Try again.').waitFor();
  await run(account, 'subscriptions.stand', { provider: 'tarn', fields: { login: { status: 'waiting', url: `http://x/${code}` } } });
  await page.getByPlaceholder('Code').fill(code);
  await button(page, 'Connect').click();
  await page.getByText('Tools only').waitFor();
  await other.getByRole('button', { name: /^Tarn Current.*Connected/ }).waitFor();

  await other.getByRole('button', { name: /^Kiln/ }).click();
  await other.getByPlaceholder('kiln-').fill('mine');
  await button(other, 'Save key').click();
  await other.getByText('Kiln doesn’t know this key.').waitFor();
  await other.getByPlaceholder('kiln-').fill('kiln-1234-9876');
  await other.keyboard.press('Enter');
  await other.getByText('Ending in 9876').waitFor();
});

it('leaves the choice of models to those who pay', async () => {
  const account = await newAccount();
  const page = await openSettings(account, 'models');
  const other = await openSettings(account, 'models');
  await page.getByRole('radio', { name: 'Custom' }).click();
  await button(other, 'Model, Auto').waitFor();
  await run(account, 'billing.stand', { standing: 'tolvi' });
  await expect.poll(() => page.getByRole('radio', { name: 'Auto' }).isChecked()).toBe(true);
  await page.getByRole('radio', { name: 'Custom' }).click();
  await page.getByText('Custom needs a paid plan').waitFor();
  await button(page, 'Not now').click();
  expect(await page.getByRole('radio', { name: 'Auto' }).isChecked()).toBe(true);
  await page.getByText('Use your own subscription or API key').waitFor();
});
