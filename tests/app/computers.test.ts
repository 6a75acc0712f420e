/*
 * Two tests link, rename, choose and unlink computers through the settings and the menu of the
 * message field. The helpers are steps that build on each other: they start from an open chat or a
 * section of settings, and wait until what they opened or left is out of the way. The first test
 * ends by signing in another person on the same page, so that anything left in the browser would
 * show. The second covers a mistyped code and a failed unlinking.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, newAccount, openSignedIn, say, service, signIn } from './app';

/**
 * Matches the start of a label up to the end of a word: "Computer" finds "Computer, Garden PC" but
 * not "Computers".
 */
const named = (page: Page, start: string) => page.getByRole('button', { name: new RegExp(`^${start}\\b`) });

async function openDevices(page: Page) {
  await button(page, 'Open sidebar').click();
  await button(page, 'Settings').click();
  await named(page, 'Devices').click();
  await page.getByText('Linked computers').waitFor();
}

async function goBack(page: Page) {
  // Leaves out buttons inside an inert part, which can't be used. The tap needs exactly one match,
  // so the count is awaited first.
  const back = page.locator('[aria-label="Back"]:not([inert] *)');
  // While pages change there are two.
  await expect.poll(() => back.count()).toBe(1);
  await back.tap();
}

/** From a section of settings back to a new chat. */
async function leaveSettings(page: Page) {
  await goBack(page);
  await button(page, 'Close').click();
  // An open thread has such a button, too, behind the list.
  await button(page, 'New thread').last().click();
}

/** Has the chat use a computer. */
async function choose(page: Page, computer: string) {
  await button(page, 'Add photos, files and more').tap();
  await named(page, 'Computer').tap();
  await button(page, computer).tap();
  // An open dialog would cover the page and catch the next press.
  await page.locator('dialog').waitFor({ state: 'detached' });
}

/**
 * Closes the menu again and waits until its words are gone, so that the next call opens it afresh
 * and doesn't read the old ones.
 */
async function threadMenuSays(page: Page, words: string) {
  await button(page, 'Thread options').click();
  await page.getByText(words).waitFor();
  await page.keyboard.press('Escape');
  await page.getByText(words).waitFor({ state: 'detached' });
}

it('links, renames, uses, switches and unlinks computers, and leaves none to the next person', async () => {
  const { page } = await openSignedIn();
  await openDevices(page);
  await page.getByRole('textbox', { name: 'Code' }).pressSequentially('bcdf ghjk');
  // The second tap of two opens no computer that moves up to where the question was.
  const link = button(page, 'Link Kitchen PC');
  await link.waitFor();
  // The place is noted while the question is there, since both taps go to the same point and the
  // second comes after it has gone.
  const { x, y } = (await link.boundingBox())!;
  await page.touchscreen.tap(x + 80, y + 20);
  await link.waitFor({ state: 'detached' });
  await page.touchscreen.tap(x + 80, y + 20);
  // This finds the list just because the second tap hasn't opened a computer.
  await named(page, 'Kitchen PC').click();
  // No button saves the name: it is kept by going back. The spaces around it are there on purpose.
  await page.getByPlaceholder('Kitchen PC').fill(' Garden PC ');
  await goBack(page);
  await named(page, 'Garden PC').waitFor();
  await leaveSettings(page);

  await choose(page, 'Garden PC');
  await say(page, 'echo Hello');
  await threadMenuSays(page, 'On Garden PC');
  // The thread has already run on one computer, so this switches it in the middle instead of
  // choosing for a new one.
  await choose(page, 'Studio Mac');
  await threadMenuSays(page, 'On Studio Mac');

  await openDevices(page);
  await named(page, 'Studio Mac').click();
  await button(page, 'Unlink Studio Mac').click();
  await button(page, 'Unlink').click();
  await named(page, 'Garden PC').waitFor();
  await named(page, 'Studio Mac').waitFor({ state: 'detached' });
  await leaveSettings(page);
  await choose(page, 'Garden PC');

  await button(page, 'Open sidebar').click();
  await button(page, 'Settings').click();
  await button(page, 'Sign out').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Sign out' }).click();
  await signIn(page, await newAccount());
  await button(page, 'Add photos, files and more').tap();
  // The bare label means that no chosen computer is named in it, though the person before had
  // chosen one.
  expect(await named(page, 'Computer').getAttribute('aria-label')).toBe('Computer');
  await named(page, 'Computer').tap();
  // The list must have loaded before the count below, which doesn't wait and would find nothing in
  // an empty one.
  await button(page, 'Studio Mac').waitFor();
  expect(await page.getByText('Garden PC').count()).toBe(0);
});

it('has a wrong letter of a code put right, and says when a computer could not be unlinked', async () => {
  const { page, account } = await openSignedIn();
  await openDevices(page);
  const code = page.getByRole('textbox', { name: 'Code' });
  // The first letter is wrong. Home, Delete and "b" mend it in place and give "bcdfghjk", the code
  // of the first test without its space, and no other key is needed to look it up again.
  await code.pressSequentially('lcdfghjk');
  await page.getByText('No computer shows this code').waitFor();
  await code.press('Home');
  await code.press('Delete');
  await code.press('b');
  await button(page, 'Link Kitchen PC').waitFor();

  await named(page, 'Travel laptop').click();
  // Going offline comes before the cut, so that the page can't simply connect again and carry out
  // the unlinking.
  await page.context().setOffline(true);
  await service('cut', { account });
  await button(page, 'Unlink Travel laptop').click();
  await button(page, 'Unlink').click();
  await page.getByText("Couldn't unlink Travel laptop").waitFor();
  await button(page, 'OK').click();
  await page.context().setOffline(false);
  // Nothing is unlinked later.
  await expect(named(page, 'Travel laptop').waitFor({ state: 'detached', timeout: 3000 })).rejects.toThrow();
  await named(page, 'Travel laptop').click();
  await button(page, 'Unlink Travel laptop').click();
  await button(page, 'Unlink').click();
  await named(page, 'Travel laptop').waitFor({ state: 'detached' });
});
