/*
 * Lets people leave a browser in several ways and checks what stays behind. The first two tests
 * hold a message back by cutting the line, change the person and only then mend it, so that a
 * message still waiting would go out under the wrong account. The last two look at the browser's
 * storage after a sign-out and after a session that was revoked while the app was closed.
 */
import type { Clerk } from '@clerk/clerk-js';
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { breakableLine, button, goBack, isCopied, keptIn, newAccount, openApp, say, service, signIn, threadRow } from './app';

/**
 * For the type checker only: the callbacks given to evaluate run in the page, where Clerk is a
 * global.
 */
declare const window: { Clerk: Clerk };

it('sends nothing of a person as the next one', async () => {
  const [first, second] = [await newAccount(), await newAccount()];
  const page = await openApp();
  const line = await breakableLine(page);
  await page.reload();
  await signIn(page, first);
  await page.getByRole('textbox', { name: 'Message' }).waitFor();
  await line.cut(first.email);
  await say(page, 'A secret of the first');
  await page.getByText('A secret of the first').first().waitFor();

  // The empty callback takes the place of the navigation that Clerk does after a sign-out.
  await page.evaluate(() => window.Clerk.signOut(() => {}));
  await signIn(page, second);
  await line.mend();
  await say(page, 'Hello from the second');
  await button(page, 'Open sidebar').click();
  // The second message has to arrive first. Otherwise a count of zero could just mean that nothing
  // has been sent yet.
  await threadRow(page, 'Hello from the second').waitFor();
  expect(await page.getByText('A secret of the first').count()).toBe(0);
});

it('gives the next person nothing that waited while the browser went back and forth', async () => {
  const [first, second] = [await newAccount(), await newAccount()];
  const page = await openApp();
  const line = await breakableLine(page);
  await page.reload();
  await signIn(page, first);
  const message = page.getByRole('textbox', { name: 'Message' });
  await message.waitFor();
  await button(page, 'Open sidebar').click();
  await button(page, 'Settings').click();
  const settings = page.getByRole('heading', { name: 'Settings' });
  await settings.waitFor();
  // Going back leaves the settings as a forward entry of the history, which goForward takes up
  // once the message is waiting.
  await goBack(page);
  await settings.waitFor({ state: 'detached' });
  await page.reload();
  await message.waitFor();
  // Only what is sent by a person whom the backend knows already waits in its client.
  await page.waitForTimeout(1000);
  await line.cut(first.email);
  await say(page, 'A secret of the first');
  await page.getByText('A secret of the first').first().waitFor();
  await page.goForward();
  await settings.waitFor();

  await page.evaluate(() => window.Clerk.signOut(() => {}));
  await signIn(page, second);
  await line.mend();
  await message.waitFor();
  // Something that must not come cannot be waited for, so a late message gets a fixed time to show
  // itself.
  await page.waitForTimeout(1500);
  expect(await message.inputValue()).toBe('');
  expect(await page.getByText('A secret of the first').count()).toBe(0);
});

/**
 * Counts the stored entries by the start of their key. Callers poll it for zero, as the clearing
 * may end after the press that began it.
 */
const heldOf = (page: Page) => page.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('korvu.file.')).length);

it('signs out only when the service has heard of it', async () => {
  const account = await newAccount();
  const page = await openApp();
  await signIn(page, account);
  await page.getByRole('textbox', { name: 'Message' }).waitFor();
  await page.goto('/gallery');
  const leave = async () => {
    await button(page, 'Sign out').first().click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Sign out' }).click();
  };
  // The page has to be loaded before the line goes, or there would be no button to press.
  await button(page, 'Sign out').first().waitFor();
  await page.context().setOffline(true);
  await leave();
  await page.getByRole('alertdialog', { name: "Couldn't sign out" }).getByRole('button').click();
  await page.context().setOffline(false);
  // The failed attempt must have left the session whole: home shows the message box, not the
  // sign-in.
  await page.goto('/');
  await page.getByRole('textbox', { name: 'Message' }).waitFor();

  await page.goto('/gallery');
  await leave();
  await expect.poll(() => heldOf(page)).toBe(0);
  await page.goto('/');
  await page.waitForURL('**/sign-in');
});

it('forgets a person whose session ended while the app was closed', async () => {
  const account = await newAccount();
  const page = await openApp();
  await signIn(page, account);
  await say(page, 'A secret');
  // What the backend doesn't have yet is kept for the person's next session. This is a copy of what it has.
  await isCopied(page, 'A secret');
  // Closes the app but keeps the browser's storage, so no running page can hear of the revoked
  // session.
  await page.goto('about:blank');
  await service('revoke', { account: account.email });
  await page.goto('/');
  await page.waitForURL('**/sign-in');
  await expect.poll(() => heldOf(page)).toBe(0);
  expect(await keptIn(page)).not.toContain('A secret');
});
