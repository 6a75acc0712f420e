import type { Clerk } from '@clerk/clerk-js';
import type { Page, WebSocketRoute } from 'playwright-core';
import { expect, it } from 'vitest';

import { attach, button, isCopied, keptIn, newAccount, openApp, openFromList, openSignedIn, pressesCount, say, service, signIn, threadRow } from './app';

declare const window: { Clerk: Clerk };

const field = (page: Page) => page.getByRole('textbox', { name: 'Message' });
const sent = (page: Page, words: string) => page.getByLabel(words, { exact: true });
const writes = (page: Page, words: string) => expect.poll(() => field(page).inputValue()).toBe(words);

/** Waits until the backend has a message, whatever the page knows of that. */
const arrived = (account: string, words: string) => expect.poll(() => service('holds', { account, words })).toContain('messages');

/** Lets a test cut the page's line to the backend, or have it lose the calls of one function, or all answers. */
async function holdLine(page: Page) {
  const sockets: WebSocketRoute[] = [];
  const line = {
    isCut: false,
    loses: '',
    isDeaf: false,
    /** The backend knows who is there. A message written before waits for that, and comes back after a while. */
    isKnown: false,
    async cut() {
      line.isCut = true;
      await Promise.all(sockets.splice(0).map((socket) => socket.close()));
    },
    /** The page begins anew with a sound line. */
    async reload() {
      await page.goto('about:blank');
      Object.assign(line, { isCut: false, loses: '', isDeaf: false, isKnown: false });
      await page.goto('/');
      await field(page).waitFor();
      await expect.poll(() => line.isKnown).toBe(true);
    },
  };
  await page.routeWebSocket(/\/sync$/, (socket) => {
    if (line.isCut) return void socket.close();
    const backend = socket.connectToServer();
    socket.onMessage((message) => {
      if (!line.loses || !String(message).includes(line.loses)) backend.send(message);
    });
    backend.onMessage((message) => {
      line.isKnown ||= /"endVersion":\{[^}]*"identity":[1-9]/.test(String(message));
      if (!line.isDeaf) socket.send(message);
    });
    sockets.push(socket);
  });
  await line.reload();
  return line;
}

it('gives back words said twice when only the first have arrived', async () => {
  const { page } = await openSignedIn();
  const line = await holdLine(page);
  await say(page, 'echo go on');
  await button(page, 'Retry').waitFor();
  await line.cut();
  await say(page, 'echo go on');
  await expect.poll(() => sent(page, 'echo go on').count()).toBe(2);
  await line.reload();
  await openFromList(page, 'Go on');
  await writes(page, 'echo go on');
});

it('knows a message that was delivered unseen', async () => {
  const { page, account } = await openSignedIn();
  const line = await holdLine(page);
  await say(page, 'echo Lisbon');
  await button(page, 'Retry').waitFor();
  line.isDeaf = true;
  await say(page, 'echo arrived');
  await arrived(account, 'echo arrived');
  await line.reload();
  await openFromList(page, 'Lisbon');
  await button(page, 'Retry').nth(1).waitFor();
  const kept = () => page.evaluate(() => Object.keys(localStorage).filter((key) => key.includes('outbox')));
  await expect.poll(kept).toEqual([]);
  expect(await field(page).inputValue()).toBe('');
});

it('lists a chat whose first message waits, and opens it again', async () => {
  const { page } = await openSignedIn();
  const line = await holdLine(page);
  await button(page, 'Open sidebar').click();
  await page.getByText('No threads yet').waitFor();
  await button(page, 'New thread').click();
  await line.cut();
  await say(page, 'echo waiting words');
  await sent(page, 'echo waiting words').waitFor();
  await button(page, 'Open sidebar').click();
  await button(page, 'New thread').click();
  await expect.poll(() => sent(page, 'echo waiting words').count()).toBe(0);
  await openFromList(page, 'echo waiting words');
  await sent(page, 'echo waiting words').waitFor();
  line.isCut = false;
  await button(page, 'Retry').waitFor();
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Waiting words').waitFor();
  expect(await threadRow(page, 'echo waiting words').count()).toBe(0);
});

it('says at a message, in the list and on the home page that there was no line for it', async () => {
  const { page } = await openSignedIn();
  const line = await holdLine(page);
  await say(page, 'echo Harbour');
  await button(page, 'Retry').waitFor();
  await line.cut();
  await say(page, 'echo from the tunnel');
  await page.getByText('Not sent yet').waitFor();
  expect(await button(page, 'Stop').count()).toBe(0);
  await say(page, 'echo and one more');
  await expect.poll(() => page.getByText('Not sent yet').count()).toBe(2);
  await button(page, 'Open sidebar').click();
  await page.getByRole('button', { name: 'Harbour, Not sent yet' }).waitFor();
  await line.reload();
  await button(page, 'A message hasn’t been sent yet').click();
  await writes(page, 'echo from the tunnel\necho and one more');
});

it('gives a photo back with its picture when its message never left', async () => {
  const { page } = await openSignedIn();
  const line = await holdLine(page);
  await attach(page, 'Photos', { name: 'cat.png', mimeType: 'image/png', buffer: await page.screenshot() });
  await expect.poll(() => keptIn(page)).toContain('data:image/');
  await line.cut();
  await say(page, 'echo look');
  await sent(page, 'echo look').waitFor();
  await line.reload();
  await writes(page, 'echo look');
  await button(page, 'cat.png').locator('img[src^="data:image/"]').last().waitFor();
});

it('gives a message back on the page of its project', async () => {
  const { page, account } = await openSignedIn();
  await service('run', { account, call: 'threads.demo' });
  const line = await holdLine(page);
  await button(page, 'Open sidebar').click();
  await page.getByRole('button', { name: /^Book club, project/ }).click();
  await page.getByRole('tab', { name: 'Chats' }).waitFor();
  await line.cut();
  await say(page, 'echo for the club');
  await sent(page, 'echo for the club').waitFor();
  await line.reload();
  await openFromList(page, 'echo for the club');
  await page.getByRole('tab', { name: 'Chats' }).waitFor();
  await writes(page, 'echo for the club');
});

it('takes back what waits for the end of a reply before it has left', async () => {
  const { page, account } = await openSignedIn();
  const line = await holdLine(page);
  await say(page, 'show long');
  await button(page, 'Stop').waitFor();
  await service('pace', { account, pace: 0 });
  await line.cut();
  await field(page).fill('echo unwanted');
  await button(page, 'Steer').click();
  await page.getByLabel('Steering: echo unwanted').waitFor();
  await button(page, 'Remove').click();
  await page.getByLabel('Steering: echo unwanted').waitFor({ state: 'detached' });
  line.isCut = false;
  await service('pace', { account, pace: 50 });
  await button(page, 'Retry').waitFor();
  await page.waitForTimeout(1000);
  expect(await page.getByText('unwanted').count()).toBe(0);
});

it('a second tab leaves alone what the first one sends, and has it when that closes', async () => {
  const { page } = await openSignedIn();
  const line = await holdLine(page);
  await line.cut();
  await say(page, 'echo from the first tab');
  await sent(page, 'echo from the first tab').waitFor();
  const second = await page.context().newPage();
  await second.goto('/');
  await field(second).waitFor();
  await second.waitForTimeout(1500);
  expect(await field(second).inputValue()).toBe('');
  await page.close();
  await writes(second, 'echo from the first tab');
});

it('leaves half-written words with their tab, also when that reloads', async () => {
  const { page } = await openSignedIn();
  const second = await page.context().newPage();
  await second.goto('/');
  await field(second).waitFor();
  await field(page).fill('Half a thought');
  await expect.poll(() => keptIn(page)).toContain('Half a thought');
  await page.reload();
  await writes(page, 'Half a thought');
  expect(await field(second).inputValue()).toBe('');
  await page.close();
  await second.reload();
  await writes(second, 'Half a thought');
});

it('keeps what waits for its person, and shows it to nobody else', async () => {
  const [first, second] = [await newAccount(), await newAccount()];
  const page = await openApp();
  await signIn(page, first);
  await field(page).waitFor();
  const line = await holdLine(page);
  await line.cut();
  await say(page, 'A secret of the first');
  await sent(page, 'A secret of the first').waitFor();
  await button(page, 'Open sidebar').click();
  await button(page, 'New thread').click();
  await field(page).fill('Half a thought');

  await page.evaluate(() => window.Clerk.signOut(() => {}));
  line.isCut = false;
  await signIn(page, second);
  await field(page).waitFor();
  expect(await field(page).inputValue()).toBe('');
  await button(page, 'Open sidebar').click();
  await page.getByText('No threads yet').waitFor();
  expect(await page.getByText('A secret of the first').count()).toBe(0);

  await page.evaluate(() => window.Clerk.signOut(() => {}));
  await signIn(page, first);
  // Two chats had been begun. One stands in the composer, the other has its row, and they change places.
  await writes(page, 'Half a thought');
  await openFromList(page, 'A secret of the first');
  await writes(page, 'A secret of the first');
  await openFromList(page, 'Half a thought');
  await writes(page, 'Half a thought');
});

it('says before signing out what has not been sent, and keeps no draft of who leaves', async () => {
  const { page } = await openSignedIn();
  const line = await holdLine(page);
  const ask = async () => {
    await button(page, 'Open sidebar').click();
    await button(page, 'Settings').click();
    await button(page, 'Sign out').click();
    return page.getByRole('alertdialog', { name: 'Sign out of Korvu?' });
  };
  await line.cut();
  await say(page, 'echo on its way');
  await (await ask()).getByText("hasn't been sent yet").waitFor();

  line.isCut = false;
  await page.goto('/');
  await writes(page, 'echo on its way');
  await (await ask()).getByRole('button', { name: 'Sign out' }).click();
  await page.waitForURL('**/sign-in');
  expect(await keptIn(page)).not.toContain('on its way');
});

it('has half-written words again after the app was ended behind others, but none of a temporary chat', async () => {
  const { page } = await openSignedIn();
  await field(page).fill('Dear Ada,');
  await page.reload();
  await writes(page, 'Dear Ada,');
  await field(page).fill('');
  await page.getByRole('switch', { name: 'Temporary chat' }).click();
  await field(page).fill('Between us');
  await page.reload();
  await field(page).waitFor();
  await page.waitForTimeout(1500);
  await writes(page, '');
  expect(await keptIn(page)).not.toMatch(/Dear Ada|Between us/);
});

it('has the reply to an edited message written that the app was closed over', async () => {
  const { page, account } = await openSignedIn();
  const line = await holdLine(page);
  await say(page, 'echo first');
  await button(page, 'Retry').waitFor();
  line.loses = 'prepareAssistantRetryFromUser';
  await sent(page, 'echo first').click({ button: 'right' });
  await button(page, 'Edit').click();
  await page.getByRole('textbox', { name: 'Edit message' }).fill('echo second');
  await button(page, 'Save').click();
  await arrived(account, 'echo second');
  await line.reload();
  await openFromList(page, 'First');
  await page.getByText('second', { exact: true }).waitFor();
});

it.each([
  ['notes answers on their question that have arrived', 'answerQuestionPhase'],
  ['puts answers that have not arrived back into their form', 'sendUserMessage'],
])('%s', async (_, loses) => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  const line = await holdLine(page);
  await say(page, 'show question');
  const choice = page.getByRole('radio', { name: 'Four to six' });
  await choice.click();
  for (let step = 0; step < 3; step += 1) {
    await pressesCount(page);
    await button(page, 'Next').click();
  }
  line.loses = loses;
  await pressesCount(page);
  await button(page, 'Send').first().click();
  await page.getByText('Answered', { exact: true }).waitFor();
  await page.waitForTimeout(500);
  await line.reload();
  await page.waitForTimeout(1000);
  await openFromList(page, 'Planning a dinner');
  if (loses === 'sendUserMessage') await expect.poll(() => choice.isChecked()).toBe(true);
  else await page.getByText('Answered', { exact: true }).waitFor();
});

it('shows after a start without a connection what waits from before, and then saves or gives it back', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 50 });
  const line = await holdLine(page);
  await say(page, 'show values');
  await button(page, 'Retry').waitFor();
  const cups = () => page.getByRole('slider', { name: 'Cups' }).getAttribute('aria-valuenow');
  expect(await cups()).toBe('2');
  await isCopied(page, 'One more</button>');
  await line.cut();
  await page.getByRole('slider', { name: 'Cups' }).press('ArrowRight');
  await say(page, 'echo not gone');
  await sent(page, 'echo not gone').waitFor();
  await page.goto('about:blank');
  await page.goto('/');
  await openFromList(page, 'Cups of coffee');
  await page.getByLabel('Not sent yet: echo not gone').waitFor();
  expect(await cups()).toBe('3');
  line.isCut = false;
  await writes(page, 'echo not gone');
  expect(await cups()).toBe('3');
  await line.reload();
  await openFromList(page, 'Cups of coffee');
  await expect.poll(cups).toBe('3');
});
