import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { watchRows } from '../../scripts/bench/transcript-rows.mjs';
import { button, fingers, newAccount, openApp, openFromList, openSignedIn, PASSWORD, say, service, signIn, threadRow } from './app';

/** The top of a message that was just sent rests here, under the top bar. */
const ANCHOR = 56 + 12;

const bubble = (page: Page, words: string) => page.getByLabel(words, { exact: true });

/** Opens a message's menu with a finger, which must not close it again as it leaves. */
async function hold(page: Page, words: string) {
  const { x, y } = (await bubble(page, words).boundingBox())!;
  const touch = await fingers(page);
  await touch('touchStart', [x + 10, y + 10]);
  await button(page, 'Share').waitFor();
  await touch('touchEnd');
}

it('keeps a sent message in its place and its bubble while the reply outgrows the screen', async () => {
  const { page, account } = await openSignedIn({ permissions: ['clipboard-read', 'clipboard-write'] });
  await service('pace', { account, pace: 20 });
  await say(page, 'echo Hello');
  await button(page, 'Retry').waitFor();
  // A keyboard takes only what stands empty.
  await page.setViewportSize({ width: 390, height: 508 });
  await page.waitForTimeout(500);
  expect((await bubble(page, 'echo Hello').boundingBox())?.y).toBeGreaterThan(56);
  await page.setViewportSize({ width: 390, height: 844 });

  await say(page, 'show long');
  const sent = await bubble(page, 'show long').elementHandle();
  await button(page, 'Retry').nth(1).waitFor();

  expect(await sent!.evaluate((element) => element.isConnected)).toBe(true);
  expect((await bubble(page, 'show long').boundingBox())?.y).toBeCloseTo(ANCHOR, 0);

  await button(page, 'Scroll to bottom').click();
  await button(page, 'Copy').last().click();
  const copied = await page.evaluate(() => navigator.clipboard.readText());
  expect(copied).toMatch(/^A lighthouse is a simple promise[\s\S]*not the same thing\.$/);
});

it('draws no earlier turn again while a reply is written', async () => {
  const { page } = await openSignedIn();
  await page.addInitScript(watchRows);
  await page.reload();
  const drawn = () => page.evaluate(() => (window as unknown as { transcript: { drawn: string[] } }).transcript.drawn);
  await say(page, 'echo first');
  await button(page, 'Retry').waitFor();
  const first = new Set(await drawn());
  await say(page, 'echo second');
  await button(page, 'Retry').nth(1).waitFor();
  const before = (await drawn()).length;

  await say(page, 'show long');
  await button(page, 'Retry').nth(2).waitFor();
  const after = (await drawn()).slice(before);
  expect(after.length).toBeGreaterThan(0);
  expect(after.filter((key) => first.has(key))).toEqual([]);
});

it('gives back an edit that could not be saved, and writes a new reply for one that could', async () => {
  const { page, account } = await openSignedIn();
  await say(page, 'echo first');
  await button(page, 'Retry').waitFor();

  await hold(page, 'echo first');
  await button(page, 'Edit').click();
  await service('fail', { account, call: 'messages.updateUserMessage', words: 'No room.', typed: true });
  const card = page.getByRole('textbox', { name: 'Edit message' });
  await card.fill('echo second');
  await button(page, 'Save').click();
  await button(page, 'OK').click();
  expect(await card.inputValue()).toBe('echo second');

  await card.press('Escape');
  await button(page, 'Keep editing').click();
  await button(page, 'Save').click();
  await page.getByText('second', { exact: true }).waitFor();
  expect(await page.getByLabel('echo first').count()).toBe(0);
});

it('brings a changed message to the top, with room for its new reply', async () => {
  const account = await newAccount();
  await service('run', { account: account.email, call: 'threads.seed', args: { title: 'Long', turns: 5 } });
  const page = await openApp();
  await signIn(page, account);
  await openFromList(page, 'Long');
  await bubble(page, 'echo Thank you. That was all.').click({ button: 'right' });
  await button(page, 'Edit').click();
  await page.getByRole('textbox', { name: 'Edit message' }).fill('show long');
  await button(page, 'Save').click();
  await expect.poll(async () => Math.round((await bubble(page, 'show long').boundingBox())!.y)).toBe(ANCHOR);
});

it('leaves no empty screen behind a message that could not be sent', async () => {
  const { page, account } = await openSignedIn();
  await say(page, 'show markdown');
  await service('pace', { account, pace: 20 });
  await button(page, 'Retry').waitFor();
  await service('fail', { account, call: 'messages.sendUserMessage', words: 'No room.', typed: true });
  await say(page, 'echo again');
  await button(page, 'OK').click();
  await expect.poll(async () => (await button(page, 'Retry').boundingBox())!.y).toBeGreaterThan(600);
});

it('shows how a thread began when its last reply did much and said little', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 20 });
  for (const [words, reply] of [['show work', 'The sign-up form works again'], ['echo Thanks', 'Thanks']] as const) {
    await say(page, words);
    await page.getByText(reply).last().waitFor();
    await button(page, 'Voice mode').waitFor();
  }
  await page.reload();
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'All hands').click();
  await page.getByText('show work', { exact: true }).waitFor();
});

it('stands at the end of a thread, also while earlier messages come in and when the phone is turned', async () => {
  const account = await newAccount();
  await service('run', { account: account.email, call: 'threads.seed', args: { title: 'Long', turns: 20 } });
  const page = await openApp();
  await signIn(page, account);
  await expect.poll(() => hasCopy(page)).toBe(true);
  await button(page, 'Open sidebar').click();
  const words = 'echo Thank you. That was all.';
  const view = await watchList(page, words);
  await threadRow(page, 'Long').click();
  // The same words were said before, in a message that is not drawn at first.
  await page.getByLabel(words).nth(1).waitFor();
  await settled(() => view.evaluate(({ height }) => height));
  const seen = await view.evaluate(({ opened, height, furthest }) => ({ furthest, grown: height > opened }));
  expect(seen).toEqual({ furthest: 0, grown: true });

  const away = () => view.evaluate((list) => list.away);
  await page.setViewportSize({ width: 700, height: 390 });
  await expect.poll(away).toBe(0);

  // Who reads further up stays there, also while the list stands beside the chat.
  await page.setViewportSize({ width: 390, height: 844 });
  await button(page, 'Open sidebar').waitFor();
  expect(await settled(away)).toBe(0);
  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, -1500);
  await expect.poll(away).toBeGreaterThan(1400);
  const left = await settled(away);
  await page.setViewportSize({ width: 844, height: 390 });
  await button(page, 'Open sidebar').waitFor({ state: 'detached' });
  await settled(away);
  await page.setViewportSize({ width: 390, height: 844 });
  await button(page, 'Open sidebar').waitFor();
  expect(Math.abs((await settled(away)) - left)).toBeLessThan(30);
});

/** A thread opens with its last few messages only when the phone has a copy of it. Else it may come whole. */
const hasCopy = (page: Page) => page.evaluate(() => Object.keys(localStorage).some((key) => key.includes('/t-')));

/**
 * Watches the list that shows a message, frame by frame. It is watched inside the page and from before it opens: on a
 * busy machine the test would come too late to see it grow.
 */
function watchList(page: Page, words: string) {
  return page.evaluateHandle((label) => {
    /** Heights of the content when the list first stood at its end and now; how far it is from its end, and ever was. */
    const seen = { opened: Infinity, height: 0, away: 0, furthest: 0 };
    const look = () => {
      let list = document.querySelector(`[aria-label="${label}"]`)?.parentElement;
      while (list && getComputedStyle(list).overflowY !== 'auto') list = list.parentElement;
      if (list && list.scrollHeight > list.clientHeight) {
        seen.height = list.scrollHeight;
        seen.away = Math.round(list.scrollHeight - list.clientHeight - list.scrollTop);
        if (seen.opened === Infinity && seen.away === 0) seen.opened = seen.height;
        if (seen.opened < Infinity) seen.furthest = Math.max(seen.furthest, seen.away);
      }
      // Once the frame is painted.
      requestAnimationFrame(() => setTimeout(look));
    };
    look();
    return seen;
  }, words);
}

/** The value once it has been the same for a while. */
async function settled(read: () => Promise<number>) {
  let last = Number.NaN;
  await expect
    .poll(
      async () => {
        const before = last;
        last = await read();
        return last === before;
      },
      { interval: 400 },
    )
    .toBe(true);
  return last;
}

it('brings a message to the top that is sent while the thread still fills up', async () => {
  const account = await newAccount();
  await service('run', { account: account.email, call: 'threads.seed', args: { title: 'Long', turns: 60 } });
  const page = await openApp();
  await signIn(page, account);
  await expect.poll(() => hasCopy(page)).toBe(true);
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Long').waitFor();
  await waitToFillUp(page, 'echo soon');
  await threadRow(page, 'Long').click();
  const earlier = page.getByLabel('echo Thank you. That was all.');
  await earlier.last().waitFor();
  const drawn = await earlier.count();

  await say(page, 'echo soon');
  const place = async () => Math.round((await bubble(page, 'echo soon').boundingBox())?.y ?? 0);
  await expect.poll(place).toBe(ANCHOR);
  await expect.poll(() => earlier.count()).toBeGreaterThan(drawn);
  expect(await settled(place)).toBe(ANCHOR);
});

/**
 * Threads fill up in idle moments. The page has none until a message is there: so the rows above it come in while it
 * flies up, however fast or slow the machine is.
 */
const waitToFillUp = (page: Page, words: string) =>
  page.evaluate((label) => {
    const { requestIdleCallback: ask, cancelIdleCallback: cancel } = window;
    const held = new Map<number, () => void>();
    let count = 0;
    window.requestIdleCallback = (run, options) => {
      held.set((count -= 1), () => ask(run, options));
      return count;
    };
    window.cancelIdleCallback = (id) => {
      if (!held.delete(id)) cancel(id);
    };
    const look = () => {
      if (!document.querySelector(`[aria-label="${label}"]`)) return void requestAnimationFrame(look);
      window.requestIdleCallback = ask;
      for (const run of held.values()) run();
    };
    look();
  }, words);

it('leaves someone who reads further up alone when another device sends', async () => {
  const { page, account } = await openSignedIn();
  await service('run', { account, call: 'threads.seed', args: { title: 'Long', turns: 20 } });
  const other = await openApp();
  await signIn(other, { email: account, password: PASSWORD });
  for (const each of [page, other]) {
    await button(each, 'Open sidebar').click();
    await threadRow(each, 'Long').click();
    await each.getByLabel('echo Thank you. That was all.').last().waitFor();
  }
  const last = page.getByLabel('echo Thank you. That was all.').last();
  const place = async () => Math.round((await last.boundingBox())!.y);
  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, -900);
  await expect.poll(place).toBeGreaterThan(900);
  const before = await settled(place);
  await say(other, 'echo from the other phone');
  await bubble(page, 'echo from the other phone').waitFor({ state: 'attached' });
  expect(await settled(place)).toBe(before);
});

it('an open thread names the page, and has a heading for those who can’t see it', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  const app = await page.title();
  await say(page, 'show dusk');
  await page.getByRole('heading', { name: 'Why dusk is red' }).waitFor();
  await expect.poll(() => page.title()).toBe(`Why dusk is red · ${app}`);
  await button(page, 'New thread').click();
  await expect.poll(() => page.title()).toBe(app);
});
