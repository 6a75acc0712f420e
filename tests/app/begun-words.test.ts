import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';

import { attach, button, goBack, keptIn, newAccount, openApp, openFromList, pressesCount, say, service, signIn } from './app';

const message = (page: Page) => page.getByRole('textbox', { name: 'Message', exact: true });

/** Attaches a square of each colour. */
async function attachSquares(page: Page, colours: string[]) {
  const drawn = await page.evaluate((all) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 300 });
    const brush = canvas.getContext('2d')!;
    return all.map((colour) => {
      brush.fillStyle = colour;
      brush.fillRect(0, 0, 300, 300);
      return canvas.toDataURL('image/png').split(',')[1]!;
    });
  }, colours);
  await attach(page, 'Files', ...drawn.map((data, index) => ({ name: `${colours[index]}.png`, mimeType: 'image/png', buffer: Buffer.from(data, 'base64') })));
}

/** The colour of each tile that is drawn, from the left. */
const tiles = (page: Page) =>
  page.evaluate(() =>
    [...document.querySelectorAll<HTMLImageElement>('[aria-label$=".png"] img')].map((picture) => {
      const brush = Object.assign(document.createElement('canvas'), { width: 1, height: 1 }).getContext('2d')!;
      brush.drawImage(picture, 0, 0, 1, 1);
      const [red = 0, , blue = 0] = brush.getImageData(0, 0, 1, 1).data;
      return red > 200 ? 'red' : blue > 200 ? 'blue' : 'grey';
    }),
  );

async function openMemoryForm(page: Page) {
  await page.goto('/settings?section=memory');
  await button(page, 'Add memory').click();
  return page.getByPlaceholder("I'm allergic");
}

test('what was begun outlives a session that ends by itself, and nobody else sees it', async () => {
  const [first, second] = [await newAccount(), await newAccount()];
  const page = await openApp();
  await signIn(page, first);
  await service('pace', { account: first.email, pace: 10 });
  await say(page, 'show question');
  await page.getByRole('radio', { name: 'Four to six' }).tap();
  await pressesCount(page);
  await button(page, 'Next').tap();
  await page.getByRole('checkbox', { name: 'Nuts' }).tap();
  await page.getByRole('group', { name: 'show question' }).press('Enter');
  await pressesCount(page);
  await button(page, 'Edit').press('Enter');
  await page.getByRole('textbox', { name: 'Edit message' }).fill('show question, please');
  await message(page).fill('Which of them?');
  await attachSquares(page, ['red', 'blue']);
  await expect.poll(() => tiles(page)).toEqual(['red', 'blue']);
  // Files are kept once the backend has them.
  await expect.poll(() => keptIn(page)).toMatch(/red\.png.*data:image.*blue\.png.*data:image/);

  const memory = await openMemoryForm(page);
  await memory.fill('Sails on');
  await goBack(page);
  await memory.waitFor({ state: 'detached' });
  await expect.poll(() => keptIn(page)).toContain('Sails on');

  await service('revoke', { account: first.email });
  await page.goto('/');
  await signIn(page, second);
  await message(page).waitFor();
  expect([await message(page).inputValue(), await tiles(page)]).toEqual(['', []]);
  expect(await (await openMemoryForm(page)).inputValue()).toBe('');
  await service('revoke', { account: second.email });

  await page.goto('/');
  await signIn(page, first);
  await expect.poll(() => message(page).inputValue()).toBe('Which of them?');
  await expect.poll(() => tiles(page)).toEqual(['red', 'blue']);
  await openFromList(page, 'Planning a dinner');
  await page.getByRole('checkbox', { name: 'Nuts', checked: true }).waitFor();
  expect(await page.getByRole('textbox', { name: 'Edit message' }).inputValue()).toBe('show question, please');
  await pressesCount(page);
  await button(page, 'Back').tap();
  await page.getByRole('radio', { name: 'Four to six', checked: true }).waitFor();
  expect(await (await openMemoryForm(page)).inputValue()).toBe('Sails on');
});
