import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, hasFocus, newAccount, openApp, openSignedIn, pressesCount, say, service, signIn, threadRow } from './app';

/** The thread list on a phone, with the conversations and projects of the demo account. */
async function openList(page: Page) {
  const { email, password } = await newAccount();
  await service('run', { account: email, call: 'threads.demo' });
  await signIn(page, { email, password });
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Packing light').waitFor();
  return email;
}

/** Lets a test hold back what the backend says. */
async function holdAnswers(page: Page) {
  let held: (() => void)[] | null = null;
  await page.routeWebSocket(/\/sync$/, (socket) => {
    socket.connectToServer().onMessage((message) => {
      const pass = () => socket.send(message);
      if (held) held.push(pass);
      else pass();
    });
  });
  await page.reload();
  return {
    hold: () => void (held = []),
    release() {
      held?.forEach((pass) => pass());
      held = null;
    },
  };
}

async function choose(page: Page, title: string, entry: string) {
  await threadRow(page, title).click({ button: 'right' });
  await page.getByRole('dialog').getByRole('button', { name: entry, exact: true }).click();
}

it('renames a thread at once, and says when the service refuses to change it', async () => {
  const page = await openApp();
  const answers = await holdAnswers(page);
  const account = await openList(page);
  const TITLE = 'What grows in the shade';

  const changes = [
    {
      call: 'threads.updateThread',
      words: "Couldn't rename thread",
      async change() {
        await choose(page, TITLE, 'Rename');
        // The old name is there to be typed over.
        await page.waitForFunction((title) => getSelection()?.toString() === title, TITLE);
        await page.keyboard.type('Ferns');
        await page.keyboard.press('Enter');
      },
      shown: () => threadRow(page, 'Ferns').waitFor(),
      undone: () => threadRow(page, 'Ferns').waitFor({ state: 'detached' }),
    },
    {
      call: 'threads.deleteThread',
      words: "Couldn't delete thread",
      async change() {
        await choose(page, TITLE, 'Delete');
        await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
      },
      // What can't be undone shows once the line is known to carry.
      shown: async () => {},
      undone: () => threadRow(page, TITLE).waitFor(),
    },
  ];

  for (const { call, words, change, shown, undone } of changes) {
    await service('fail', { account, call, words: 'Thread not found' });
    answers.hold();
    await change();
    await shown();
    answers.release();
    const alert = page.getByRole('alertdialog', { name: words });
    await alert.waitFor();
    await undone();
    await alert.getByRole('button', { name: 'OK' }).click();
  }
});

it('leaves the focus on a thread that the keyboard has moved', async () => {
  const page = await openApp();
  await openList(page);
  const row = threadRow(page, 'Packing light');
  await row.click({ button: 'right' });
  for (const name of ['Move to project', 'Remove from project']) {
    await pressesCount(page);
    await page.getByRole('dialog').getByRole('button', { name, exact: true }).press('Enter');
  }
  await button(page, 'Lisbon in May, project, 1 chat').waitFor();
  await expect.poll(() => hasFocus(row)).toBe(true);
});

it('finds a thread by its title, and keeps what it found', async () => {
  const page = await openApp();
  await openList(page);
  const heights = page.evaluate(async () => {
    const seen: number[] = [];
    while (seen.length < 30) {
      await new Promise(requestAnimationFrame);
      const close = document.querySelector('[aria-label="Close search"]')?.getBoundingClientRect();
      if (close) seen.push(Math.round(close.top + close.height / 2));
    }
    return [...new Set(seen)];
  });
  await button(page, 'Search threads').click();
  const field = page.getByRole('textbox', { name: 'Search threads' });
  await field.and(page.locator(':focus')).waitFor();
  // It comes in from the side.
  expect(await heights).toHaveLength(1);
  await page.keyboard.type('TIDES');
  await threadRow(page, 'How tides work').waitFor();
  expect(await threadRow(page, 'Packing light').count()).toBe(0);
  await threadRow(page, 'How tides work').click();
  await page.getByText('Why are there two tides a day?').waitFor();

  await button(page, 'Open sidebar').click();
  expect(await field.inputValue()).toBe('TIDES');
  await button(page, 'Close search').click();
  await threadRow(page, 'Wi-Fi of the summer house').waitFor();
});

it('loads its projects anew when the person asks for it', async () => {
  const page = await openApp();
  const account = await newAccount();
  await service('run', { account: account.email, call: 'threads.demo' });
  await service('fail', { account: account.email, call: 'folders.listForCurrentUser', words: 'Overloaded' });
  await signIn(page, account);
  await button(page, 'Open sidebar').click();
  await page.getByText("Couldn't load your threads").waitFor();
  await button(page, 'Try again').click();
  await threadRow(page, 'Packing light').waitFor();
});

it('opens 5,000 threads with few of them drawn, and draws those that are scrolled to', async () => {
  const page = await openApp();
  const account = await newAccount();
  await service('run', { account: account.email, call: 'threads.seedMany', args: { count: 5000 } });
  await signIn(page, account);
  await button(page, 'Open sidebar').click();
  const first = threadRow(page, 'Bread for beginners, 1');
  await first.waitFor();
  expect(await page.getByRole('button').count()).toBeLessThan(120);
  await first.evaluate((row) => {
    let list: Element | null = row;
    while (list && list.scrollHeight < 100_000) list = list.parentElement;
    while (list && list.clientHeight > 10_000) list = list.parentElement;
    if (list) list.scrollTop = list.scrollHeight;
  });
  await threadRow(page, '.*, 5000').waitFor();
  await first.waitFor({ state: 'detached' });
});

it('stays where it is read while threads arrive and rise', async () => {
  const { page, account } = await openSignedIn();
  await service('run', { account, call: 'threads.seedMany', args: { count: 300 } });
  await button(page, 'Open sidebar').click();
  const read = threadRow(page, '.*, 100');
  await threadRow(page, '.*, 1').hover();
  await page.mouse.wheel(0, 5000);
  await read.waitFor();
  await page.waitForTimeout(500);
  const { y } = (await read.boundingBox())!;
  const places = read.evaluate(async (row) => {
    const seen = new Set<number>();
    for (const end = Date.now() + 1500; Date.now() < end; ) {
      await new Promise(requestAnimationFrame);
      seen.add(Math.round(row.getBoundingClientRect().y));
    }
    return [...seen];
  });
  const threads = await service('elsewhere', { account, query: 'threads:listForCurrentUser', args: {} });
  await service('run', { account, call: 'threads.seed', args: { title: 'Just arrived', turns: 1 } });
  const risen = threads.find(({ title }: { title: string }) => title.endsWith(', 150'));
  await service('elsewhere', { account, mutation: 'threads:updateThread', args: { threadId: risen.id, title: 'Risen' } });
  expect(await places).toEqual([Math.round(y)]);
  await page.mouse.wheel(0, -10_000);
  await threadRow(page, 'Just arrived').waitFor();
  await threadRow(page, 'Risen').waitFor();
});

it('draws the marks above the letters of a title whole', async () => {
  const { page } = await openSignedIn({ viewport: { width: 1280, height: 800 }, hasTouch: false, reducedMotion: 'reduce' });
  await say(page, 'Ẩm thực');
  await button(page, 'Retry').waitFor();

  const title = threadRow(page, 'Ẩm thực').getByText('Ẩm thực');
  const { x, y } = (await title.boundingBox())!;
  const strip = (left: number) => page.screenshot({ clip: { x: left, y: y - 2, width: 12, height: 2 } });
  const [aboveLetter, besideTitle] = [await strip(x), await strip(x + 120)];
  expect(aboveLetter.equals(besideTitle)).toBe(false);
});
