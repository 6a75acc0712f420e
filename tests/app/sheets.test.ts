import type { Locator, Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, fingers, goBack, openSignedIn, say, service } from './app';

const WIDE = { viewport: { width: 1280, height: 800 }, hasTouch: false };

/** Two presses of one place near the end of a button, as fast as fingers are. */
async function pressTwice(page: Page, control: Locator) {
  await control.click({ trial: true });
  const { x, y, width, height } = (await control.boundingBox())!;
  const place = [x + width - 20, y + height / 2] as const;
  await page.mouse.click(...place);
  await page.waitForTimeout(120);
  await page.mouse.click(...place);
}

it('a half-written form outlives a pull, and the way back', async () => {
  const { page } = await openSignedIn();
  await page.goto('/settings?section=memory');
  await button(page, 'Add memory').click();
  const field = page.getByPlaceholder("I'm allergic");
  await field.fill('Sails on');
  await button(page, 'Save').click({ trial: true });
  const touch = await fingers(page);
  await touch('touchStart', [200, 400]);
  for (let y = 400; y <= 800; y += 50) await touch('touchMove', [200, y]);
  await touch('touchEnd');
  await page.waitForTimeout(500);
  expect(await field.inputValue()).toBe('Sails on');

  await goBack(page);
  await field.waitFor({ state: 'detached' });
  await button(page, 'Add memory').click();
  expect(await field.inputValue()).toBe('Sails on');
});

it('a notice waits until nobody writes, and is there once, also in wide windows', async () => {
  const { page, account } = await openSignedIn(WIDE);
  const message = page.getByRole('textbox', { name: 'Message' });
  const notice = page.getByText('A fresh week for you.');
  await message.click();
  await service('run', { account, call: 'admin.noticeReset', args: { message: 'A fresh week for you.' } });
  const words = 'Nobody wants to lose the end of a sentence.';
  await message.pressSequentially(words, { delay: 80 });
  await page.waitForTimeout(2000);
  expect([await message.inputValue(), await notice.count()]).toEqual([words, 0]);

  await message.fill('');
  await notice.waitFor();
  await button(page, 'Got it').click();
  await notice.waitFor({ state: 'detached' });
  await page.waitForTimeout(3000);
  expect(await notice.count()).toBe(0);
});

it('the second tap of two reaches nothing that comes or lies beneath', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show dusk');
  await button(page, 'Retry').waitFor();
  await page.getByRole('textbox', { name: 'Message' }).fill('Half a message');
  // The last row lies over the button that sends, and something comes in its place.
  await page.getByRole('group', { name: 'show dusk' }).click({ button: 'right' });
  await pressTwice(page, page.getByRole('dialog').getByRole('button').last());
  await page.getByRole('alertdialog').getByRole('button').first().click();
  await page.waitForTimeout(500);
  expect(await page.getByRole('textbox', { name: 'Message' }).inputValue()).toBe('Half a message');

  await button(page, 'Add photos, files and more').click();
  await pressTwice(page, page.getByRole('button', { name: 'Model, Auto' }));
  await page.getByRole('button', { name: 'Auto', pressed: true }).waitFor();
  await page.waitForTimeout(500);
  expect(await page.getByRole('button', { name: 'Auto', pressed: true }).count()).toBe(1);
  await goBack(page);
  // A busy page takes two ways back for one.
  await page.getByRole('button', { name: 'Auto', pressed: true }).waitFor({ state: 'detached' });
  await goBack(page);

  await button(page, 'Open sidebar').click();
  await pressTwice(page, button(page, 'Library'));
  await pressTwice(page, button(page, 'Close'));
  await page.waitForTimeout(500);
  expect(new URL(page.url()).pathname).toBe('/');
});

it('what lies elsewhere can be pressed as soon as a sheet is closed', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show document');
  await button(page, 'Retry').waitFor();
  const { x, y } = (await button(page, 'Thread options').boundingBox())!;
  await button(page, 'Open Running an open workshop').click();
  const close = page.getByRole('dialog').getByRole('button', { name: 'Close', exact: true });
  await close.click({ trial: true });
  const waited = await close.evaluate(async (element: HTMLElement, [left, top]) => {
    element.click();
    let ms = 0;
    for (let before = performance.now(); ms < 3000; ) {
      await new Promise(requestAnimationFrame);
      if (document.elementFromPoint(left!, top!)?.closest('[role=button], button')?.ariaLabel === 'Thread options') break;
      // On a busy machine a frame takes as long as it likes.
      ms += Math.min(50, performance.now() - before);
      before = performance.now();
    }
    return ms;
  }, [x + 10, y + 10]);
  expect(waited).toBeLessThan(250);
});

it('a sheet is mounted once in a wide window, and stays when that gets narrow', async () => {
  const { page } = await openSignedIn(WIDE);
  await page.evaluate(() => {
    const made = { sheets: 0 };
    Object.assign(window, { made });
    new MutationObserver((changes) => {
      for (const { addedNodes } of changes) {
        for (const node of addedNodes) {
          if (node instanceof Element && (node.matches('[role=dialog]') || node.querySelector('[role=dialog]'))) made.sheets += 1;
        }
      }
    }).observe(document.body, { childList: true, subtree: true });
  });
  const sheets = () => page.evaluate(() => (window as unknown as { made: { sheets: number } }).made.sheets);
  await button(page, 'Settings').click();
  await page.getByRole('heading', { name: 'Settings' }).waitFor();
  await page.setViewportSize({ width: 390, height: 844 });
  await page.waitForTimeout(500);
  expect(await sheets()).toBe(1);
  expect(await page.getByRole('heading', { name: 'Settings' }).count()).toBe(1);
});
