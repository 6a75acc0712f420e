import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';

import { button, goBack, hasFocus, openFromList, openSignedIn, pressesCount, say, service } from './app';

/** Counts how often the browser asks before it leaves the page. The person stays. */
function stayWhenAsked(page: Page) {
  const asked = { count: 0 };
  page.on('dialog', (dialog) => {
    asked.count += 1;
    void dialog.dismiss();
  });
  return asked;
}

const message = (page: Page) => page.getByRole('textbox', { name: 'Message', exact: true });
const reload = (page: Page) => page.evaluate(() => location.reload());

test('a browser asks before it throws unsent words away, and only then', async () => {
  const { page } = await openSignedIn();
  const asked = stayWhenAsked(page);
  await message(page).fill('Kept');
  await reload(page);
  await page.waitForTimeout(500);
  await expect.poll(() => message(page).inputValue()).toBe('Kept');
  expect(asked.count).toBe(0);
  await message(page).fill('');
  await page.getByRole('switch', { name: 'Temporary chat' }).click();
  await message(page).fill('Not yet sent');
  await reload(page);
  await expect.poll(() => asked.count).toBe(1);
  // All the way back, to where the app was opened from.
  for (let step = 0; step < 4; step += 1) {
    await page.evaluate(() => history.back());
    await page.waitForTimeout(400);
  }
  expect(await message(page).inputValue()).toBe('Not yet sent');
  expect(asked.count).toBeGreaterThan(1);

  // Whoever stayed has a way back from what they open next.
  const before = asked.count;
  await button(page, 'Open sidebar').click();
  await button(page, 'Settings').click();
  await page.getByRole('dialog', { name: 'Settings' }).waitFor();
  await goBack(page);
  await page.getByRole('dialog', { name: 'Settings' }).waitFor({ state: 'detached' });
  await goBack(page);
  await message(page).click();
  expect(asked.count).toBe(before);

  await message(page).fill('');
  await page.reload();
  await message(page).waitFor();
  expect(asked.count).toBe(before);
});

test('a half-written edit is there again after a look at another thread, and the way back asks before it ends it', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 20 });
  await say(page, 'echo Harbour');
  await page.getByText('Harbour', { exact: true }).first().waitFor();
  await button(page, 'New thread').first().click();
  await say(page, 'echo Meadow');
  await page.getByText('Meadow', { exact: true }).first().waitFor();

  await page.getByRole('group', { name: 'echo Meadow' }).press('Enter');
  await button(page, 'Edit').waitFor();
  await pressesCount(page);
  await button(page, 'Edit').press('Enter');
  const edit = page.getByRole('textbox', { name: 'Edit message' });
  await edit.fill('echo Meadow in bloom');
  await openFromList(page, 'Harbour');
  await page.getByText('Harbour', { exact: true }).first().waitFor();
  await openFromList(page, 'Meadow');
  expect(await edit.inputValue()).toBe('echo Meadow in bloom');
  expect(await hasFocus(edit)).toBe(false);

  const asked = stayWhenAsked(page);
  await reload(page);
  await page.waitForTimeout(500);
  await message(page).waitFor();
  await openFromList(page, 'Meadow');
  await expect.poll(() => edit.inputValue()).toBe('echo Meadow in bloom');
  expect(asked.count).toBe(0);

  await goBack(page);
  await button(page, 'Keep editing').click();
  expect(await edit.inputValue()).toBe('echo Meadow in bloom');
  await goBack(page);
  await button(page, 'Discard').click();
  await edit.waitFor({ state: 'detached' });
  await page.getByRole('group', { name: 'echo Meadow' }).waitFor();
});
