/*
 * Opens pictures from a chat and from the library, and checks by measured boxes where they lie
 * while fingers, taps and keys work on them. Most gestures are sent as single touch points, so the
 * numbers in the checks follow from the page's width of 390 pixels. Each test waits until the
 * viewer has come to rest before it touches it, since earlier input would be lost. Animated values
 * are polled until they settle, and read once only where nothing may have changed.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';

import { button, countDrawings, DOT, fingers, openSignedIn, pick, say } from './app';

const thumbnail = (page: Page) => page.locator('[role="button"][aria-label^="View image: The old road"]');
const viewer = (page: Page) => page.getByRole('dialog');

/** The box that the viewer's open picture is cropped to, or null when there is none. */
const frameOf = (page: Page) =>
  page.evaluate(() => {
    // Without an open picture the destructured values are undefined, but the return below then
    // gives null before they are rounded.
    const picture = document.querySelector('dialog img[alt^="The old road"]');
    const { x, y, width, height } = picture?.closest('[data-expoimage]')?.parentElement?.parentElement?.parentElement?.getBoundingClientRect() ?? {};
    return picture && [x, y, width, height].map((value) => Math.round(value!));
  });

test('a picture flies out of its place, follows fingers without a redraw, and flies back to where that is', async () => {
  const { page } = await openSignedIn();
  const drawings = await countDrawings(page);
  await page.reload();
  await say(page, 'show pictures');
  // One of the nine can't be loaded, and the others close the gap.
  await page.getByText('+2').waitFor();
  await page.getByText('hear the crickets').waitFor();

  const touch = await fingers(page);

  await thumbnail(page).tap();
  // The picture fills the width of 390, and at two to three that makes it 585 high.
  await expect.poll(() => frameOf(page)).toEqual([0, 130, 390, 585]);
  // The viewer takes no touch before it has come.
  await button(page, 'Share').click({ trial: true });

  // Two fingers make it six times as large, of which four remain.
  await touch('touchStart', [190, 400]);
  await touch('touchStart', [190, 400], [210, 420]);
  // The fingers go from about 28 pixels apart to about 605, some 21 times as far, so the gesture
  // runs well past the largest size. What remains after lifting is 390 × 4 = 1560 pixels.
  for (let step = 1; step <= 20; step += 1) await touch('touchMove', [190 - step * 8, 400 - step * 12], [210 + step * 8, 420 + step * 12]);
  await touch('touchEnd');
  await expect.poll(async () => (await frameOf(page))?.[2]).toBe(390 * 4);

  const before = await drawings();
  await touch('touchStart', [200, 400]);
  for (let step = 1; step <= 20; step += 1) await touch('touchMove', [200 + step * 5, 400 + step * 5]);
  // Read while the finger is still down, so that the count covers the 20 moves and nothing that
  // lifting it may set off.
  expect(await drawings()).toBe(before);
  await touch('touchEnd');

  // Two taps in quick succession bring the picture back to its whole size.
  await page.touchscreen.tap(200, 420);
  await page.touchscreen.tap(200, 420);
  await expect.poll(() => frameOf(page)).toEqual([0, 130, 390, 585]);

  // The place moves while the picture is open.
  await thumbnail(page).evaluate((view) => (view.closest<HTMLElement>('[aria-label^="Images for"]')!.style.marginTop = '50px'));
  // Measured after the shift of 50 pixels. A picture that flew back to its old place would miss
  // this one by far more than the 10 allowed below.
  const place = (await thumbnail(page).boundingBox())!;
  // Not awaited here: the loop has to run in the page while the fingers move. It notes the
  // picture's top edge at every frame and returns the last one once the picture is gone. Had it
  // never seen a picture, the result would be undefined, and the comparison below would fail.
  const closing = page.evaluate(async () => {
    let last: number | undefined;
    for (;;) {
      await new Promise(requestAnimationFrame);
      const picture = document.querySelector('dialog img[alt^="The old road"]');
      if (!picture) return last;
      last = picture.closest('[data-expoimage]')!.parentElement!.parentElement!.parentElement!.getBoundingClientRect().y;
    }
  });
  await touch('touchStart', [200, 300]);
  for (let step = 1; step <= 10; step += 1) await touch('touchMove', [200, 300 + step * 20]);
  await touch('touchEnd');
  // The last frame that was seen may not be the very last.
  expect(Math.abs((await closing)! - place.y)).toBeLessThan(10);
  await expect.poll(() => viewer(page).count()).toBe(0);
});

test('keys page and close, and a picture can be saved', async () => {
  const { page } = await openSignedIn();
  await say(page, 'show pictures');
  await page.getByText('+2').waitFor();
  await thumbnail(page).focus();
  await page.keyboard.press('Enter');
  // Eight of the nine pictures could be loaded, and the one called "The old road" is the second of
  // them.
  await viewer(page).getByText('2 of 8').waitFor();
  await button(page, 'Save image').waitFor();
  // Keys count once the picture has come to rest.
  const turn = async () => {
    await page.keyboard.press('ArrowRight');
    return viewer(page).getByText('3 of 8').waitFor({ timeout: 2000 }).then(() => true, () => false);
  };
  await expect.poll(turn).toBe(true);
  await button(page, 'Next').click();
  await viewer(page).getByText('4 of 8').waitFor();
  await button(page, 'Previous').click();
  await viewer(page).getByText('3 of 8').waitFor();
  // The wait begins before the click, or a quick download could be missed.
  const download = page.waitForEvent('download');
  await button(page, 'Save image').click();
  expect((await download).suggestedFilename()).toMatch(/^korvu-.*\.png$/);
  await button(page, 'Saved').waitFor();
  await page.keyboard.press('Escape');
  await expect.poll(() => viewer(page).count()).toBe(0);
  // Filling waits until the field can be found and edited, which shows that the closed viewer no
  // longer holds the page.
  await page.getByRole('textbox', { name: 'Message' }).fill('The page below can be used');
});

test('a picture that can’t be loaded says so in the viewer, and the next one can still be turned to', async () => {
  const { page } = await openSignedIn();
  await say(page, 'show pictures');
  await page.getByText('+2').waitFor();
  await page.locator('[role="button"][aria-label^="View image:"]').last().click();
  // Six pictures are shown and "+2" stands for the rest, so the last one in sight is number 6 of
  // 8.
  await viewer(page).getByText('6 of 8').waitFor();
  await button(page, 'Share').waitFor();
  await page.waitForTimeout(500);
  // Only requests made from here on are refused, so a picture the page already holds can still be
  // shown. What is not an image goes on its usual way through fallback.
  await page.route('**/*', (route) => (route.request().resourceType() === 'image' ? route.abort() : route.fallback()));
  await page.keyboard.press('ArrowRight');
  await viewer(page).getByText('7 of 8').waitFor();
  await page.keyboard.press('ArrowRight');
  await viewer(page).getByText('Couldn’t load this image').waitFor();
  await page.keyboard.press('ArrowLeft');
  await viewer(page).getByText('7 of 8').waitFor();
});

test('a picture of the library zooms, and no finger turns the page before it is whole again', async () => {
  const { page } = await openSignedIn();
  await page.goto('/library');
  await button(page, 'New').click();
  // The last byte is the first letter of the name, 111 for "one" and 116 for "two", so the two
  // uploads differ in content as well as in name.
  const files = ['one.png', 'two.png'].map((name) => ({ name, mimeType: 'image/png', buffer: Buffer.from([...DOT, name.charCodeAt(0)]) }));
  await pick(page, button(page, 'Upload files'), ...files);
  await button(page, 'one.png').waitFor();
  await button(page, 'two.png').waitFor();
  // The newest comes first, whichever that is.
  await page.getByRole('button', { name: /^(one|two)\.png$/ }).first().click();
  // The locator is looked up anew at each use and stays with the first picture of the viewer, even
  // when that has been moved out of sight.
  const picture = page.getByRole('dialog').last().locator('img[alt$=".png"]').first();
  const width = async () => Math.round((await picture.boundingBox())?.width ?? 0);
  const place = async () => Math.round((await picture.boundingBox())?.x ?? 0);
  await expect.poll(width).toBe(390);
  await expect.poll(place).toBe(0);

  const touch = await fingers(page);
  // The finger travels 15 × 18 = 270 pixels to the left. The pauses stretch this over at least 180
  // milliseconds, so that it is a swipe and not a jump.
  const swipeLeft = async () => {
    await touch('touchStart', [320, 400]);
    for (let step = 1; step <= 15; step += 1) {
      await touch('touchMove', [320 - step * 18, 400]);
      await page.waitForTimeout(12);
    }
    await touch('touchEnd');
  };
  // The viewer takes no touch before it has come.
  await page.getByRole('dialog').last().getByRole('button', { name: /^More for / }).click({ trial: true });
  await touch('touchStart', [190, 400]);
  await touch('touchStart', [190, 400], [210, 420]);
  for (let step = 1; step <= 20; step += 1) await touch('touchMove', [190 - step * 8, 400 - step * 12], [210 + step * 8, 420 + step * 12]);
  await touch('touchEnd');
  await expect.poll(width).toBe(390 * 4);
  await swipeLeft();
  // It stops at its own edge at most.
  await expect.poll(place).toBeLessThan(-390 * 1.5);
  // At −1170 the right edge of the picture meets that of the page. Further left, the swipe would
  // have pulled it away or turned to the next picture.
  expect(await place()).toBeGreaterThanOrEqual(-390 * 3);
  expect(await width()).toBe(390 * 4);

  await page.touchscreen.tap(200, 420);
  await page.touchscreen.tap(200, 420);
  await expect.poll(width).toBe(390);
  await swipeLeft();
  // Now that the picture is whole, the same swipe turns the page, and the first picture lies
  // exactly one page width to the left.
  await expect.poll(place).toBe(-390);
});
