import { expect, it } from 'vitest';

import { button, openApp, pressesCount } from './app';

it('shows what lies behind a row to a swipe and to keys, without pressing the row', async () => {
  const page = await openApp('/gallery?page=Kit');
  await button(page, 'In a section').click();
  const row = button(page, 'Swipe me');
  // Its page slides in.
  await row.click({ trial: true });
  const { x, y, width } = (await row.boundingBox())!;
  const forget = button(page, 'Forget');
  const left = async () => (await row.boundingBox())!.x - x;

  await page.mouse.move(x + width - 60, y + 20);
  await page.mouse.down();
  await page.mouse.move(x + width - 260, y + 22, { steps: 12 });
  await page.mouse.up();
  await expect.poll(left).toBe(-84);
  expect(await page.getByText('Pressed 0 times').isVisible()).toBe(true);
  // The row had come so far before the button was released. A busy page has yet to hear of that.
  await pressesCount(page);
  // A press on the open row closes it, and does no more.
  await page.mouse.click(x + 60, y + 20);
  await expect.poll(left).toBe(0);
  expect(await page.getByText('Pressed 0 times').isVisible()).toBe(true);

  await forget.focus();
  await expect.poll(left).toBe(-84);
  await page.keyboard.press('Enter');
  await page.getByText('Forgotten').waitFor();
});

it('draws more of a long list while it is scrolled', async () => {
  const page = await openApp('/gallery?page=Kit');
  await button(page, 'Two thousand rows').click();
  const rows = page.getByText(/^Row \d+$/);
  await expect.poll(() => rows.count()).toBe(40);
  await rows.last().scrollIntoViewIfNeeded();
  await expect.poll(() => rows.count()).toBe(80);
  await page.getByRole('textbox', { name: 'Search rows' }).fill('Row 1999');
  await expect.poll(() => rows.allTextContents()).toEqual(['Row 1999']);
});
