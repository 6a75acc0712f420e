import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, openSignedIn, pressesCount, say, service } from './app';

const settings = (page: Page, at?: string) =>
  page.goto(`/settings?section=integrations${at ? `&page=${encodeURIComponent(at)}` : ''}`);

/** Presses what opens a sign-in page, and answers there. */
async function signIn(page: Page, name: string, answer: 'Continue' | 'Cancel') {
  const [popup] = await Promise.all([page.context().waitForEvent('page'), button(page, name).click()]);
  await popup.getByRole('button', { name: answer }).click();
}

it('installs apps from a reply by a sign-in and by a key, and shows it everywhere', async () => {
  const { page } = await openSignedIn();
  const other = await page.context().newPage();
  await other.goto('/store');
  await say(page, 'show apps');
  await signIn(page, 'Get Beacon Mail', 'Cancel');
  await button(page, 'Connect Beacon Mail').waitFor();
  await expect.poll(() => button(page, 'Connect Beacon Mail').getAttribute('aria-busy')).not.toBe('true');
  expect(await page.getByRole('alertdialog').count()).toBe(0);
  await signIn(page, 'Connect Beacon Mail', 'Continue');
  await button(page, 'Installed Beacon Mail').waitFor();
  await button(other, 'Installed Beacon Mail').first().waitFor();
  expect(await page.getByText('Departed').count()).toBe(0);

  await button(page, 'Get Anvil CI').click();
  await page.getByPlaceholder('API key').fill('sesame');
  await button(page, 'Install').click();
  await page.getByRole('switch', { name: 'Anvil CI' }).waitFor();
  await button(other, 'Installed Anvil CI').first().waitFor();
});

it('adds another account of an app that takes a key, from its row', async () => {
  const { page } = await openSignedIn();
  await settings(page, 'store/keys:app:bobbin');
  const key = page.getByPlaceholder('Bobbin key');
  await key.fill('sesame');
  await key.press('Enter');
  const row = page.getByRole('switch', { name: 'Bobbin', exact: true });
  await row.waitFor();
  // The page with the key slides away.
  await expect.poll(() => key.count()).toBe(0);
  const { x, y } = (await row.boundingBox())!;
  await page.mouse.move(x + 80, y + 20);
  await page.mouse.down();
  await page.mouse.move(x + 280, y + 22, { steps: 12 });
  await page.mouse.up();
  await expect.poll(async () => (await row.boundingBox())!.x - x).toBe(84);
  // A click right behind a drag counts as its end.
  await pressesCount(page);
  await page.mouse.click(x + 40, y + 20);
  await key.fill('simsim');
  await button(page, 'Add account').last().click();
  await page.getByRole('switch', { name: 'Bobbin 2' }).waitFor();
});

it('adds, renames, switches off and removes a server, and sends its secret once', async () => {
  const { page, account } = await openSignedIn();
  const sent: string[] = [];
  page.on('websocket', (socket) => socket.on('framesent', ({ payload }) => void sent.push(String(payload))));
  await settings(page, 'integrations/server/new');
  const name = page.getByRole('textbox', { name: 'Name', exact: true });
  await name.fill('Barn');
  const url = page.getByRole('textbox', { name: 'Server URL' });
  await url.fill('https://127.1/mcp');
  await button(page, 'Add server').click();
  await page.getByText("Local and private addresses aren't supported.").waitFor();
  await url.fill('https://barn.example/mcp');
  await button(page, 'Add header').click();
  await page.getByRole('textbox', { name: 'Header name' }).fill('Authorization');
  await page.getByLabel('Header value').fill('sesame');
  await button(page, 'Add server').click();

  await page.getByRole('button', { name: /^Barn/ }).click();
  await page.getByPlaceholder('Saved. Leave empty to keep it.').waitFor();
  await name.fill('Old barn');
  await button(page, 'Save').click();
  const row = page.getByRole('switch', { name: 'Old barn' });
  await row.click();
  await expect.poll(() => row.getAttribute('aria-checked')).toBe('false');
  const calls = sent.filter((frame) => /"mcpServers:(add|update)Server"/.test(frame));
  expect(calls.map((frame) => frame.includes('sesame'))).toEqual([true, false]);
  expect(calls[1]).toContain('"headers":[{"key":"Authorization"}]');

  await service('fail', { account, call: 'mcpServers.removeServer', words: 'The barn is locked.', typed: true });
  for (const refused of [true, false]) {
    await page.getByRole('button', { name: /^Old barn/ }).click();
    await button(page, 'Remove server').click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Remove' }).click();
    if (refused) await page.getByRole('alertdialog', { name: "Couldn't remove Old barn" }).getByRole('button').click();
  }
  await expect.poll(() => row.count()).toBe(0);
});

it('moves the further picks into view by a drag of a plain mouse, by the bar under it, and by a wheel', async () => {
  const { page } = await openSignedIn({ hasTouch: false });
  await page.goto('/store');
  const first = page.getByRole('button', { name: /^Beacon Mail, / }).first();
  // The page takes no mouse before it has come.
  await first.click({ trial: true });
  const place = async () => (await first.boundingBox())!;
  const { x, y } = await place();
  const moves = () => expect.poll(async () => Math.round((await place()).x - x));

  await page.mouse.move(x + 200, y + 120);
  await page.mouse.down();
  await page.mouse.move(x + 50, y + 120, { steps: 5 });
  await page.mouse.up();
  await moves().toBeLessThan(-149);
  // A drag presses nothing.
  expect(new URL(page.url()).pathname).toBe('/store');

  await page.mouse.wheel(-2000, 0);
  await moves().toBe(0);
  const bar = (await page.locator('[data-scroll-bar] > div').boundingBox())!;
  await page.mouse.move(bar.x + 20, bar.y + 5);
  await page.mouse.down();
  await page.mouse.move(bar.x + 370, bar.y + 5, { steps: 5 });
  await page.mouse.up();
  await moves().toBe(-466);
});
