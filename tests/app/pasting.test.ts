/*
 * Drives the message field with real clipboard, keyboard and drag events. The first test takes one
 * page through three pastes: a foreign text that becomes a file, the same text undone, and the
 * person's own text cut and put back. The first two share one filling of the clipboard, so their
 * order matters. The second test drops a file and checks that the browser still holds just the one
 * page.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { expect, test } from 'vitest';

import { button, openSignedIn } from './app';

test('a long paste can become a file while the person types on', async () => {
  const { page } = await openSignedIn({ permissions: ['clipboard-read', 'clipboard-write'] });
  const field = page.getByRole('textbox', { name: 'Message' });
  await field.click();
  await page.evaluate((words) => navigator.clipboard.writeText(words), 'Words of somebody else. '.repeat(20));
  await page.keyboard.press('Control+V');
  await page.keyboard.type('is this true?');
  await button(page, 'Attach as file').click();
  await button(page, 'Remove pasted-text.md').waitFor();
  // The 480 pasted characters have gone into the file, while what was typed after them stays.
  expect(await field.inputValue()).toBe('is this true?');
  await button(page, 'Attach as file').waitFor({ state: 'detached' });

  await field.fill('');
  await page.keyboard.press('Control+V');
  await button(page, 'Attach as file').waitFor();
  await page.keyboard.press('Control+Z');
  await button(page, 'Attach as file').waitFor({ state: 'detached', timeout: 4000 });

  // One's own words only move.
  await field.fill('My own words. '.repeat(40));
  // These are 14 × 40 = 560 characters, more than the 480 of the foreign text, so length alone
  // can't be why no offer follows.
  for (const key of ['a', 'x', 'v']) await page.keyboard.press(`Control+${key}`);
  await expect.poll(() => field.inputValue()).toBe('My own words. '.repeat(40));
  expect(await button(page, 'Attach as file').count()).toBe(0);
});

test('stays where it is when a file is dropped on it', async () => {
  const { page } = await openSignedIn({ viewport: { width: 1280, height: 800 } });
  await page.getByRole('textbox', { name: 'Message' }).waitFor();
  const mouse = await page.context().newCDPSession(page);
  const data = { items: [], files: [import.meta.filename], dragOperationsMask: 1 };
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const) {
    // Something that comes under the pointer is only told that the file has entered it.
    if (type === 'drop') await page.evaluate(() => document.body.append(Object.assign(document.createElement('p'), { style: 'position: fixed; inset: 0' })));
    await mouse.send('Input.dispatchDragEvent', { type, x: 800, y: 300, data });
  }
  // A tab opened by the drop could come a moment late, so the check must not run at once.
  await wait(1000);
  expect(page.context().pages()).toEqual([page]);
});
