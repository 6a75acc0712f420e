/*
 * Builds projects, fills them and takes them apart, and follows their instructions across failed
 * saves, lost connections and other devices. Most tests start with a new account, prepare it
 * through the service, and reach the project by way of the sidebar. A project is a folder to the
 * service, and chats belong to it by that folder's id. What was saved is checked on a separately
 * signed-in app, because the page that wrote it may be showing its own copy.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';

import { button, newAccount, openApp, PASSWORD, pick, say, service, signIn, threadRow } from './app';

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const instructions = (page: Page) => page.getByRole('textbox', { name: 'Project instructions' });

async function openProject(page: Page, name: string) {
  // The sidebar has to be opened first, as the project's row is pressed there. The wait for the
  // tab lets callers go straight on to the page's content.
  await button(page, 'Open sidebar').click();
  await page.getByRole('button', { name: new RegExp(`^${name}, project`) }).click();
  await tab(page, 'Chats').waitFor();
}

test('a project is made, filled and taken apart', async () => {
  const { page, account } = await openWith(await newAccount());
  await service('pace', { account, pace: 20 });
  await say(page, 'Where do beans grow?');
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Where do beans grow').click({ button: 'right' });
  await page.getByRole('dialog').getByRole('button', { name: 'Move to project' }).click();
  await button(page, 'New project').click();
  await page.getByRole('textbox', { name: 'Project name' }).fill('Allotment');
  await button(page, 'Create').click();
  // The count in the name shows that the chat moved into the project that was made for it.
  await page.getByRole('button', { name: 'Allotment, project, 1 chat' }).click();

  await button(page, 'Add a description').click();
  // Spaces at the ends are dropped and runs of them become one, which gives "Beds, seeds" below.
  await page.keyboard.type('  Beds,   seeds ');
  // A field that goes away still saves.
  await tab(page, 'Files').click();
  await button(page, 'Description: Beds, seeds. Edit').waitFor();

  await button(page, 'Add files').click();
  await pick(page, button(page, 'Upload files'), { name: 'beds.md', mimeType: 'text/markdown', buffer: Buffer.from('# Four beds') });
  await button(page, 'beds.md').waitFor();

  // Written on the project's own page, so the new chat belongs to the project without being moved
  // and makes two with the first.
  await say(page, 'And peas?');
  await openProject(page, 'Allotment');
  const chats = page.getByRole('button', { name: /^More for (And peas|Where do beans)/ });
  await expect.poll(() => chats.count()).toBe(2);

  // The drawer, which lies above, has one too.
  await button(page, 'More for Allotment').first().click();
  await button(page, 'Delete project').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await tab(page, 'Chats').waitFor({ state: 'detached' });
  await button(page, 'Open sidebar').click();
  // Deleting the project takes neither its chats nor its files along: the chat is back in the
  // sidebar, and the file is still in the library.
  await threadRow(page, 'And peas').waitFor();
  await button(page, 'Library').click();
  await button(page, 'beds.md').waitFor();
});

test('whoever comes back from a chat finds the others where they were', async () => {
  const { page, account } = await openWith(await newAccount());
  const folderId = await service('elsewhere', { account, mutation: 'folders:createFolder', args: { name: 'Allotment' } });
  await service('run', { account, call: 'threads.seedMany', args: { count: 60 } });
  // The chats are made outside the project and then moved one at a time, so that the list is long
  // enough to scroll.
  for (const { id: threadId } of await service('elsewhere', { account, query: 'threads:listForCurrentUser', args: {} })) {
    await service('elsewhere', { account, mutation: 'threads:setFolder', args: { threadId, folderId } });
  }
  await openProject(page, 'Allotment');
  // Chat number 40 marks the place in the list. Its button exists only while its row is drawn, so
  // it also tells whether the project is in view.
  const pane = page.getByRole('button', { name: /^More for .*, 40$/ });
  // The list of all threads has gone by then.
  await button(page, 'Open sidebar').click({ trial: true });
  await page.mouse.move(200, 500);
  // Its rows are drawn as they are scrolled to.
  await expect.poll(async () => (await page.mouse.wheel(0, 400), pane.count())).toBe(1);
  const row = threadRow(page, '.*, 40').last();
  await row.scrollIntoViewIfNeeded();
  // Scrolling has to come to rest before the row is measured, as its position is later compared to
  // the pixel.
  await page.waitForTimeout(500);
  const { y } = (await row.boundingBox())!;
  await row.click();
  await pane.waitFor({ state: 'detached' });
  await openProject(page, 'Allotment');
  await pane.waitFor();
  // The same row must stand at the same height again. Being somewhere in view is not enough.
  await expect.poll(async () => (await row.boundingBox())!.y).toBe(y);
});

test('instructions outlive a failed save and reach other devices', async () => {
  const person = await newAccount();
  const { page, account } = await openWith(person);
  await service('run', { account, call: 'threads.demo' });
  await openProject(page, 'Book club');

  await tab(page, 'Instructions').click();
  // Once while they are written, and once more as the tab is left.
  for (let time = 0; time < 2; time += 1) {
    // Arranges one failure at a time, so the loop leaves two of them waiting for the next two
    // saves.
    await service('fail', { account, call: 'projects.setInstructions', words: 'The disk is full.', typed: true });
  }
  await instructions(page).fill('Use metres.');
  // The composer gives the field its room.
  await expect.poll(async () => (await page.getByLabel('Message', { exact: true }).boundingBox())?.y).toBeGreaterThan(844);
  const again = page.getByRole('button', { name: /^Couldn’t save/ });
  await again.waitFor();
  await tab(page, 'Chats').click();
  // Leaving the tab tries to save once more and meets the second failure, this time told in an
  // alert since the field is gone.
  await page.getByRole('alertdialog', { name: 'Couldn’t save the instructions' }).getByRole('button').click();
  await tab(page, 'Instructions').click();
  // The words survive both failures in the page itself, as the service has not accepted them yet.
  expect(await instructions(page).inputValue()).toBe('Use metres.');
  // Both arranged failures are used up, so this attempt goes through.
  await again.click();
  await page.getByText('Saved', { exact: true }).waitFor();

  const { page: other } = await openWith(person);
  await openProject(other, 'Book club');
  await tab(other, 'Instructions').click();
  expect(await instructions(other).inputValue()).toBe('Use metres.');
  await instructions(other).fill('Use feet.');
  // The first page gets the change while it stays open, without a reload.
  await expect.poll(() => instructions(page).inputValue()).toBe('Use feet.');
});

test('instructions typed offline are saved when the app opens again', async () => {
  const { page, account } = await openWith(await newAccount());
  await service('run', { account, call: 'threads.demo' });
  await openProject(page, 'Book club');
  await tab(page, 'Instructions').click();
  const context = page.context();
  await context.setOffline(true);
  await instructions(page).fill('Typed on the train.');
  // The page may be closed only after it has taken in the words, which this notice shows.
  await page.getByText('Saving…').waitFor();
  await page.close();

  await context.setOffline(false);
  // The new page belongs to the same context and so shares the storage of the closed one, where
  // the unsaved words can have been kept.
  const next = await context.newPage();
  await next.goto('/');
  await openProject(next, 'Book club');
  await tab(next, 'Instructions').click();
  await expect.poll(() => instructions(next).inputValue()).toBe('Typed on the train.');
  // The page above could show its own stored copy. A fresh app has none, so the words must have
  // reached the service.
  const { page: other } = await openWith({ email: account, password: PASSWORD });
  await openProject(other, 'Book club');
  await tab(other, 'Instructions').click();
  await expect.poll(() => instructions(other).inputValue()).toBe('Typed on the train.');
});

/**
 * Opens an app of its own at each call, so that calling it twice with one person gives two
 * devices. The wait for the message field makes sure that signing in is done before a test goes
 * on.
 */
async function openWith(person: Awaited<ReturnType<typeof newAccount>>) {
  const page = await openApp();
  await signIn(page, person);
  await page.getByRole('textbox', { name: 'Message' }).waitFor();
  return { page, account: person.email };
}
