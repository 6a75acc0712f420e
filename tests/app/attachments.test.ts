import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';

import { attach, button, fingers, hasFocus, keptIn, openSignedIn, pressesCount, say, service, threadRow, type Picked } from './app';

const pdf = (name: string): Picked => ({ name, mimeType: 'application/pdf', buffer: Buffer.from(`%PDF-1.4 ${name}`) });

/** A photo as a camera takes it, too large to be sent as it is. */
async function photo(page: Page, name: string): Promise<Picked> {
  const data = await page.evaluate(() => {
    const canvas = document.createElement('canvas');
    [canvas.width, canvas.height] = [2100, 1400];
    canvas.getContext('2d')!.fillRect(0, 0, 900, 900);
    return canvas.toDataURL('image/jpeg').split(',')[1]!;
  });
  return { name, mimeType: 'image/jpeg', buffer: Buffer.from(data, 'base64') };
}

test('a message carries a photo and a file, also after a reload', async () => {
  const { page } = await openSignedIn();
  await attach(page, 'Photos', await photo(page, 'cat.jpg'));
  await button(page, 'Remove cat.jpg').waitFor();
  const undrawn = { name: 'dog.heic', mimeType: 'image/heic', buffer: Buffer.from('No browser draws these.') };
  await attach(page, 'Files', pdf('plan.pdf'), undrawn);
  await button(page, 'Remove plan.pdf').waitFor();
  await page.getByRole('textbox', { name: 'Message' }).fill('Both of them');
  // The button waits for the uploads.
  await button(page, 'Send').click();
  await page.getByText('cat.jpg (image/jpeg').waitFor();

  await page.reload();
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Both of them').click();
  await page.getByText('plan.pdf', { exact: true }).waitFor();
  await page.getByText('dog.heic', { exact: true }).waitFor();
  const picture = page.locator('img[src*="/api/storage/"]').first();
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(1568);
});

test('a photo that was attached and not sent is there again after a reload, with its picture', async () => {
  const { page } = await openSignedIn();
  await attach(page, 'Photos', await photo(page, 'cat.jpg'));
  await expect.poll(() => keptIn(page)).toContain('data:image/jpeg');
  await page.reload();
  const face = button(page, 'cat.jpg').locator('img[src^="data:image/jpeg"]').last();
  await expect.poll(() => face.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(168);
  await button(page, 'Send').click();
  await page.getByText('cat.jpg (image/jpeg').waitFor();
});

test('every picture shows in the composer, however fast it loads, and a double tap removes one file', async () => {
  const { page } = await openSignedIn();
  const names = ['a.png', 'b.png', 'c.png', 'd.png'];
  const buffer = await page.screenshot();
  await attach(page, 'Files', pdf('plan.pdf'), pdf('list.pdf'), ...names.map((name) => ({ name, mimeType: 'image/png', buffer })));
  for (const name of names) {
    const picture = button(page, name).locator('img').last();
    await expect.poll(() => picture.evaluate((image) => getComputedStyle(image).opacity)).toBe('1');
  }

  const { x, y } = (await button(page, 'Remove plan.pdf').boundingBox())!;
  for (let tap = 0; tap < 2; tap++) {
    await page.mouse.click(x + 10, y + 10);
    await page.waitForTimeout(180);
  }
  await button(page, 'Remove plan.pdf').waitFor({ state: 'detached' });
  expect(await button(page, 'Remove list.pdf').count()).toBe(1);

  // After a moment another tap in that place is one of its own. Whoever taps on elsewhere is heard at once.
  await pressesCount(page);
  const field = page.getByRole('textbox', { name: 'Message' });
  const place = (await field.boundingBox())!;
  await page.mouse.click(x + 10, y + 10);
  await page.mouse.click(place.x + 40, place.y + place.height / 2);
  await button(page, 'Remove list.pdf').waitFor({ state: 'detached' });
  expect(await hasFocus(field)).toBe(true);
});

test('a file that fails says so and goes out at the second try', async () => {
  const { page, account } = await openSignedIn();
  await service('uploads', { account, next: ['garble'] });
  await attach(page, 'Files', pdf('a.pdf'), pdf('b.pdf'));
  const failed = page.getByRole('button', { name: /Couldn’t upload this file/ });
  await failed.waitFor();
  await page.getByText(/^Couldn’t upload “[ab].pdf”/).waitFor();
  await failed.click();
  await expect.poll(() => failed.count()).toBe(0);
  await say(page, 'Here');
  await page.getByText('b.pdf (application/pdf').waitFor();
});

test('a file goes out by itself after its transfer was cut', async () => {
  const { page, account } = await openSignedIn();
  await service('uploads', { account, next: ['cut', 'cut'] });
  await attach(page, 'Files', pdf('a.pdf'));
  await page.getByRole('textbox', { name: 'Message' }).fill('Here');
  await button(page, 'Send').click();
  await page.getByText('a.pdf (application/pdf').waitFor();
});

test('one touch opens the photo strip, chooses a photo and is over', async () => {
  const { page } = await openSignedIn();
  // Phones show their own photos there. A browser has none, so it is given some.
  await page.addInitScript(() => {
    const canvas = document.createElement('canvas');
    const photos = Array.from({ length: 9 }, (_, n) => ({ id: `${canvas.toDataURL('image/png')}#${n}`, filename: `IMG_${n}.HEIC` }));
    const allowed = async () => ({ granted: true, canAskAgain: false });
    const library = {
      permission: allowed,
      askPermission: allowed,
      page: async (_: unknown, offset: number, limit: number) => photos.slice(offset, offset + limit),
      fileOf: async (id: string) => ({ uri: id, name: 'a.png', type: 'image/png', size: 100 }),
      onChange: () => () => {},
    };
    Object.assign(globalThis, { korvuPictures: { photos: library } });
  });
  await page.reload();
  await button(page, 'Add photos, files and more').click({ trial: true });
  const plus = (await button(page, 'Add photos, files and more').boundingBox())!;
  const touch = await fingers(page);

  await touch('touchStart', [plus.x + 20, plus.y + 20]);
  const second = page.getByRole('button', { name: 'Add photo to message' }).nth(1);
  await second.waitFor();
  // The strip has come to rest.
  await expect.poll(async () => (await second.boundingBox())?.y).toBeLessThan(plus.y - 50);
  const { x, y } = (await second.boundingBox())!;
  await touch('touchMove', [x + 30, y + 60]);
  await touch('touchMove', [x + 40, y + 50]);
  await touch('touchEnd');

  await button(page, 'Remove IMG_1.jpg').waitFor();
  await button(page, 'Close photos').waitFor({ state: 'detached' });
  await page.getByRole('textbox', { name: 'Message' }).click();
});
