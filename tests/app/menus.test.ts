import { expect, it } from 'vitest';

import { fingers, openApp } from './app';

it('a menu can be walked with keys and gives the focus back', async () => {
  const page = await openApp('/gallery?page=Sheets');
  const button = page.getByRole('button', { name: 'Thread menu' });
  const focused = () => page.evaluate(() => document.activeElement?.textContent);

  await button.focus();
  await page.keyboard.press('Enter');
  await page.getByText('Rename').waitFor();
  await expect.poll(focused).toBe('Rename');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await page.getByText('No project').waitFor();
  await page.keyboard.press('Escape');
  await page.getByText('Rename').waitFor();
  await page.keyboard.press('Escape');
  await page.getByText('Rename').waitFor({ state: 'detached' });
  await expect.poll(focused).toBe('Thread menu');
});

it('a double tap on a row leads into its submenu and chooses nothing there', async () => {
  const page = await openApp('/gallery?page=Sheets');
  await page.getByRole('button', { name: 'Thread menu' }).tap();
  const row = page.getByRole('button', { name: 'Move to project' });
  // The menu takes no touch before it has come.
  await row.click({ trial: true });
  const { x, y } = (await row.boundingBox())!;
  const touch = await fingers(page);
  for (let tap = 0; tap < 2; tap++) {
    await touch('touchStart', [x + 40, y + 20]);
    await touch('touchEnd');
  }
  await page.getByRole('button', { name: 'No project' }).click();
});

it('a page sheet follows the finger, and scrolls what it holds', async () => {
  const page = await openApp('/gallery?page=Sheets');
  await page.getByRole('button', { name: 'Open a page' }).tap();
  const title = page.getByRole('heading', { name: 'A week in the mountains' });
  const touch = await fingers(page);
  const drag = async (from: number, to: number) => {
    await touch('touchStart', [200, from]);
    for (let step = 1; step <= 10; step++) await touch('touchMove', [200, from + ((to - from) * step) / 10]);
    await touch('touchEnd');
  };
  const scrolled = () =>
    page.evaluate(() => Math.max(...[...document.querySelectorAll('dialog *')].map((view) => view.scrollTop)));

  // It takes no touch before it has come.
  await title.click({ trial: true });
  await drag(600, 400);
  await expect.poll(scrolled).toBeGreaterThan(50);
  await drag(300, 800);
  await expect.poll(scrolled).toBe(0);
  await drag(300, 800);
  await expect.poll(() => title.count()).toBe(0);
});
