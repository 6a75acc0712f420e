/*
 * Drives the library through its own menus, from an upload to the deletion, and measures how its
 * list and viewer behave on a phone's screen. The small helpers press the menus by their visible
 * names, so the order of the names given to them is the path through the menus. Where many files
 * are needed the service seeds them, and the tests then tell the cards apart by their number.
 * Positions are read as boxes in the viewport, which change as soon as anything above the card
 * grows or shrinks.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';

import { button, fingers, hasFocus, openSignedIn, pick, service, type Picked } from './app';

/**
 * The first test reads the copied link back out of the clipboard, which a page may not do without
 * leave.
 */
const CLIPBOARD = { permissions: ['clipboard-read', 'clipboard-write'] };

async function openLibrary(page: Page) {
  await button(page, 'Open sidebar').click();
  await button(page, 'Library').click();
  await page.getByPlaceholder('Search your library').waitFor();
}

/**
 * The button of the file chooser is handed on and not pressed here, since pick has to deal with
 * the chooser that it opens.
 */
async function upload(page: Page, file: Picked) {
  await button(page, 'New').click();
  await pick(page, button(page, 'Upload files'), file);
}

/**
 * Presses the rows one after the other, each click waiting until its row is there. 'Move to
 * folder', 'New folder' thus goes through two menus.
 */
async function choose(page: Page, file: string, ...rows: string[]) {
  await button(page, `More for ${file}`).click();
  for (const row of rows) await button(page, row).click();
}

async function name(page: Page, field: string, text: string, confirm: string) {
  await page.getByRole('textbox', { name: field, exact: true }).fill(text);
  await button(page, confirm).click();
}

/** What somebody else gets under a link. */
const opened = async (link: string) => {
  // Asked from the test's own process, without the cookies of the page. A refusal comes back as
  // its number, so that a caller can wait for 404 as it would for a text.
  const answer = await fetch(link);
  return answer.ok ? answer.text() : answer.status;
};

test('a file is stored, sorted, shared, asked about and deleted', async () => {
  const { page } = await openSignedIn(CLIPBOARD);
  await openLibrary(page);
  await page.getByText('No files yet').waitFor();
  await upload(page, { name: 'draft.md', mimeType: 'text/markdown', buffer: Buffer.from('# Three days on foot') });
  await page.getByText('Three days on foot').waitFor();

  await choose(page, 'draft.md', 'Rename');
  await name(page, 'Name', 'trip.md', 'Save');
  await choose(page, 'trip.md', 'Move to folder', 'New folder');
  await name(page, 'Folder name', 'Journeys', 'Create');
  await choose(page, 'trip.md', 'Copy link');
  await page.getByText('Anyone with the link can see this file.').waitFor();
  await button(page, 'OK').click();
  const link = await page.evaluate(() => navigator.clipboard.readText());
  expect(await opened(link)).toBe('# Three days on foot');

  // What leaves its list stays in the viewer, where its star can be set again.
  await choose(page, 'trip.md', 'Add to favorites');
  await button(page, 'Favorites').click();
  await button(page, 'trip.md').click();
  // A locator is looked up anew at each use, so this one also serves for the viewer that is opened
  // later from the folder.
  const viewer = page.getByRole('dialog').last();
  await viewer.getByRole('button', { name: 'Remove from favorites' }).click();
  await viewer.getByRole('button', { name: 'Add to favorites' }).click();
  await viewer.getByRole('button', { name: 'Remove from favorites' }).waitFor();
  await viewer.getByRole('button', { name: 'More for trip.md' }).click();
  await button(page, 'Stop sharing').click();
  // The link is asked for again and again, because the press returns before the service has
  // stopped sharing.
  await expect.poll(() => opened(link)).toBe(404);
  await viewer.getByRole('button', { name: 'Ask about this' }).click();

  await button(page, 'Remove trip.md').waitFor();
  const message = page.getByRole('textbox', { name: 'Message' });
  await expect.poll(() => hasFocus(message)).toBe(true);
  // Taken off, the file is attached once more by the other way, through the library inside the
  // sheet for attachments.
  await button(page, 'Remove trip.md').click();
  await button(page, 'Add photos, files and more').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Library' }).click();
  await page.getByRole('checkbox', { name: 'trip.md' }).click();
  // The tick has to show before the sheet is closed, or 'Done' could come ahead of the choice.
  await page.getByRole('checkbox', { name: 'trip.md', checked: true }).waitFor();
  await button(page, 'Done').click();
  await button(page, 'Remove trip.md').waitFor();

  await openLibrary(page);
  await button(page, 'Open folder Journeys').click();
  await button(page, 'trip.md').click();
  await viewer.getByRole('button', { name: 'More for trip.md' }).click();
  await button(page, 'Delete').click();
  // It asks first.
  await button(page, 'Delete').click();
  await page.getByText('This folder is empty').waitFor();
});

test('a file moves into a project whose files nobody has opened', async () => {
  const { page, account } = await openSignedIn();
  // The folder is made outside this page, which therefore has never asked for its files when the
  // move happens.
  await service('elsewhere', { account, mutation: 'folders:createFolder', args: { name: 'Allotment' } });
  await openLibrary(page);
  await upload(page, { name: 'beds.md', mimeType: 'text/markdown', buffer: Buffer.from('# Four beds') });
  await choose(page, 'beds.md', 'Move to folder', 'Allotment');
  await button(page, 'Open project folder Allotment').click();
  await button(page, 'beds.md').waitFor();
});

test('of many files few are drawn, and nothing moves when another one arrives', async () => {
  const { page, account } = await openSignedIn();
  const seed = (count: number) => service('run', { account, call: 'library.browse.seed', args: { count } });
  await seed(150);
  await openLibrary(page);
  const cards = page.getByTestId('library-card');
  await cards.first().waitFor();

  const more = button(page, 'Show more');
  let most = 0;
  // Each page brings 30 files. The first round waits for Chapter 31 and the fourth for Chapter
  // 121, which brings in all 150.
  for (let pages = 1; pages < 5; pages += 1) {
    await more.click();
    // The first of the new page.
    await button(page, `Chapter ${30 * pages + 1}.ts`).waitFor();
    most = Math.max(most, await cards.count());
  }
  // The highest count of the four rounds, not the last: cards that are far away have to be dropped
  // while others come in.
  expect(most).toBeLessThanOrEqual(80);

  // Not every browser keeps a page still by itself.
  await page.addStyleTag({ content: '* { overflow-anchor: none !important }' });
  // This card is the first of the last page, so files that arrive at the head of the list would
  // push it down.
  const read = button(page, 'Chapter 121.ts');
  const before = await read.boundingBox();
  await seed(1);
  // The speed is set before the 100,000 bytes are sent, because the 'Uploading' row must still be
  // there when the box is measured.
  await service('uploads', { account, speed: 50_000 });
  await upload(page, { name: 'late.txt', mimeType: 'text/plain', buffer: Buffer.alloc(100_000, 'late ') });
  const row = page.getByText('Uploading', { exact: true });
  await row.waitFor({ state: 'attached' });
  expect(await read.boundingBox()).toEqual(before);
  await row.waitFor({ state: 'detached' });
  // The row has gone, and the finished file takes its place. A shift that comes with it gets time
  // to happen before the second measurement.
  await page.waitForTimeout(500);
  expect(await read.boundingBox()).toEqual(before);
});

test('turning the phone closes nothing, and the same files show', async () => {
  const { page, account } = await openSignedIn();
  await service('run', { account, call: 'library.browse.seed', args: { count: 30 } });
  await openLibrary(page);
  const card = button(page, 'Chapter 11.ts');
  // A card that isn't drawn has no box. Infinity keeps the poll going then, as it is never below
  // 200.
  const top = async () => (await card.boundingBox())?.y ?? Infinity;
  await card.evaluate((element) => element.scrollIntoView());
  await page.waitForTimeout(300);
  await page.setViewportSize({ width: 844, height: 390 });
  await expect.poll(top).toBeLessThan(200);
  await card.click();
  const title = page.getByRole('heading', { name: 'Chapter 11.ts' });
  await title.waitFor();
  await page.setViewportSize({ width: 390, height: 844 });
  // The viewer could also close a moment after the turn, so the single count is taken late.
  await page.waitForTimeout(500);
  expect(await title.count()).toBe(1);
  await page.keyboard.press('Escape');
  await title.waitFor({ state: 'detached' });
  await expect.poll(top).toBeLessThan(200);
});

test('a quick flick turns one page at most, so that nothing is passed over', async () => {
  const { page, account } = await openSignedIn();
  await service('run', { account, call: 'library.browse.seed', args: { count: 12 } });
  await openLibrary(page);
  await button(page, 'Chapter 1.ts').click();
  await page.getByRole('heading', { name: 'Chapter 1.ts' }).waitFor();
  /** The page that the pager has come to rest on. */
  const restingPage = () =>
    page.getByRole('dialog').last().evaluate(async (dialog) => {
      // The pager has no name to find it by. It is the first part of the dialog that is wider than
      // 300 pixels and holds more than twice its own width.
      const pager = [...dialog.querySelectorAll('*')].find((part) => part.scrollWidth > 2 * part.clientWidth && part.clientWidth > 300)!;
      const place = () => pager.scrollLeft / pager.clientWidth;
      let last;
      do {
        last = place();
        await new Promise((resolve) => setTimeout(resolve, 400));
      } while (place() !== last || last % 1 !== 0);
      return last;
    });

  const touch = await fingers(page);
  const first = await restingPage();
  let last = first;
  for (let flicks = 0; flicks < 5; flicks += 1) {
    // Not waiting for each to arrive: the browser takes the speed from them.
    const moves = [touch('touchStart', [330, 400])];
    // The finger goes 160 pixels to the left in steps of 40 with some 10 ms between them, which is
    // fast enough for a flick.
    for (const x of [290, 250, 210, 170]) {
      await new Promise((resolve) => setTimeout(resolve, 10));
      moves.push(touch('touchMove', [x, 400]));
    }
    await Promise.all([...moves, touch('touchEnd')]);
    last = await restingPage();
  }
  // Without this a pager that ignores the finger would pass the limit below.
  expect(last).toBeGreaterThan(first);
  // Not counted one by one: a busy browser may turn a page late.
  expect(last - first).toBeLessThanOrEqual(5);
});
