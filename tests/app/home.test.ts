import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { starters } from '../../service/replies';
import { countDrawings, fingers, newAccount, openApp, openSignedIn, pressesCount, say, service, signIn, threadRow } from './app';

/** One that can be reached: the thread list is there even while it is put away. */
const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).and(page.locator(':not([inert] *)'));
/** In the chat, which comes before the thread list. */
const said = (page: Page, text: string | RegExp) => page.getByText(text, { exact: true }).first();

it('a person writes, reads the answer, starts over, has a word off the record, and goes back', async () => {
  const { page } = await openSignedIn();

  await say(page, 'Hello');
  const message = await said(page, 'Hello').elementHandle();
  await said(page, /^Hello! I’m the local service/).waitFor();
  await button(page, 'New thread').waitFor();
  // The chat has become a thread, and what was sent is still the same piece of the page.
  expect(await message?.evaluate((element) => element.isConnected)).toBe(true);

  await button(page, 'New thread').click();
  const temporary = page.getByRole('switch', { name: 'Temporary chat' });
  // It takes the place of the button before.
  await pressesCount(page);
  await temporary.click();
  await say(page, 'echo A secret');
  await said(page, 'A secret').waitFor();
  // Nor does the browser leave with it unasked.
  const asksFirst = () => page.evaluate(() => !dispatchEvent(new Event('beforeunload', { cancelable: true })));
  await expect.poll(asksFirst).toBe(true);

  const question = page.getByRole('alertdialog', { name: 'Delete this temporary chat?' });
  await temporary.click();
  await question.getByRole('button', { name: 'Cancel' }).click();
  await question.waitFor({ state: 'detached' });
  expect(await said(page, 'A secret').isVisible()).toBe(true);
  await temporary.click();
  await question.getByRole('button', { name: 'Delete' }).click();
  await said(page, 'A secret').waitFor({ state: 'detached' });
  await expect.poll(asksFirst).toBe(false);

  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Hello').click();
  await said(page, /^Hello! I’m the local service/).waitFor();
});

it('draws nothing anew while a finger pulls a new chat over a thread of 200 messages', async () => {
  const page = await openApp();
  const drawings = await countDrawings(page);
  await page.reload();
  const account = await newAccount();
  await service('run', { account: account.email, call: 'threads.seed', args: { title: 'Long', turns: 100 } });
  await signIn(page, account);
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Long').click();
  await button(page, 'Thread options').waitFor();
  // The page of the new chat is made ready in a quiet moment, and then nothing is left to do.
  await page.getByText(starters[0]!.prompt).waitFor({ state: 'attached' });
  let before = 0;
  const isStill = async () => {
    const last = before;
    before = await drawings();
    return before === last;
  };
  await expect.poll(isStill, { interval: 1000 }).toBe(true);

  const touch = await fingers(page);
  expect(before).toBeGreaterThan(0);
  await touch('touchStart', [360, 500]);
  for (let x = 350; x >= 150; x -= 10) await touch('touchMove', [x, 500]);
  // The clock of something else may strike meanwhile; the 21 steps of the finger draw nothing.
  expect((await drawings()) - before).toBeLessThan(4);
  await touch('touchEnd');
  await page.getByRole('switch', { name: 'Temporary chat' }).waitFor();
});
