import http from 'node:http';
import type { AddressInfo } from 'node:net';

import type { Frame, Page } from 'playwright-core';
import { expect, it, onTestFinished } from 'vitest';

import { button, hasFocus, openSignedIn, say, service, threadRow } from './app';

const LAST_LINE = 'Have a good trip!';

/** The frame in which a visual runs, found by words in it. */
async function visual(page: Page, words: string): Promise<Frame> {
  let found: Frame | undefined;
  await expect
    .poll(async () => {
      for (const frame of page.frames()) {
        if (await frame.getByText(words).isVisible().catch(() => false)) found = frame;
      }
      return found !== undefined;
    })
    .toBe(true);
  return found!;
}

const composer = (page: Page) => page.getByRole('textbox', { name: 'Message' });

async function openVisuals() {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show visuals');
  await page.getByText(LAST_LINE).waitFor();
  return page;
}

/** How many visuals have a height in the phone's copy of the thread, which holds what the service has taken. */
const keptHeights = (page: Page) =>
  page.evaluate(() => {
    const sizes = Object.values(localStorage).join().matchAll(/\{[^{}]*"kind":"visual"[^{}]*\}/g);
    return new Set([...sizes].map(([size]) => /"key":"([^"]+)"/.exec(size)![1])).size;
  });

it('runs each visual that one looks at, and moves nothing when the thread is opened again', async () => {
  const page = await openVisuals();
  const ways = () => page.evaluate(() => history.length);
  const before = await ways();
  await visual(page, 'Berths for sails: 1');
  await visual(page, 'Where is fresh water?');
  await page.getByText(LAST_LINE).scrollIntoViewIfNeeded();
  await visual(page, 'The camera is slow today.');
  await page.getByText('This was stopped').waitFor();
  await expect.poll(() => keptHeights(page)).toBe(4);
  const part = await (await visual(page, 'Where is fresh water?')).evaluate(() => {
    const link = Object.assign(document.createElement('a'), { href: '#part' });
    document.body.append(link);
    link.click();
    return location.hash;
  });
  expect(part).toBe('#part');
  // On an entry of a page that has gone the way back would lead nowhere.
  expect(await ways()).toBe(before);

  await page.reload();
  await button(page, 'Open sidebar').click();
  await page.evaluate((words) => {
    const lengths: number[] = [];
    Object.assign(globalThis, { lengths });
    /** Where the layout has it: an opening thread glides into place. */
    const placeOf = (text: string) => {
      let place = 0;
      let element = document.evaluate(`//*[text()="${text}"]`, document).iterateNext() as HTMLElement | null;
      if (!element) return NaN;
      for (; element; element = element.offsetParent as HTMLElement | null) place += element.offsetTop;
      return place;
    };
    const look = () => {
      const length = placeOf(words) - placeOf('show visuals');
      if (length && length !== lengths.at(-1)) lengths.push(length);
      requestAnimationFrame(look);
    };
    look();
  }, LAST_LINE);
  await threadRow(page, 'The harbour').click();
  await visual(page, 'The camera is slow today.');
  await page.getByText('This was stopped').waitFor();
  const lengths = await page.evaluate(() => (globalThis as unknown as { lengths: number[] }).lengths);
  // The page that is stopped was two points higher than the notice in its place.
  expect(Math.max(...lengths) - Math.min(...lengths)).toBeLessThanOrEqual(2);

  const questions = await visual(page, 'Where is fresh water?');
  const height = () => questions.evaluate(() => innerHeight);
  const shut = await height();
  // By key: the thread glides along as the visual grows, and a click would miss.
  await questions.getByText('Where is fresh water?').press('Enter');
  await expect.poll(height).toBe(shut + 200);
  await questions.getByText('Where is fresh water?').press('Enter');
  await expect.poll(height).toBe(shut);
});

it('keeps a component in its frame, where it works without the network', async () => {
  const page = await openVisuals();
  const chart = await visual(page, 'Berths for sails: 1');
  const address = page.url();
  let visits = 0;
  const elsewhere = http.createServer((_, response) => {
    visits += 1;
    response.writeHead(200, { 'access-control-allow-origin': '*' }).end();
  });
  await new Promise<void>((resolve) => elsewhere.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => void elsewhere.close());
  const url = `http://127.0.0.1:${(elsewhere.address() as AddressInfo).port}/`;

  const got = await chart.evaluate(async (target) => {
    const tries: Record<string, () => unknown> = {
      fetch: () => fetch(target),
      picture: () => Object.assign(new Image(), { src: target }).decode(),
      window: () => (window.open(target) ? true : Promise.reject(new Error('No window'))),
      'the app’s place': () => {
        top!.location.href = target;
      },
      // Stand-ins of its own are there, and empty.
      storage: () => localStorage.length || Promise.reject(new Error('Empty')),
      cookies: () => document.cookie || Promise.reject(new Error('Empty')),
      'the app’s page': () => top!.document.title,
      'the page around it': () => parent.document.title,
      key: () => (parent as unknown as Record<string, unknown>).__korvuKey,
    };
    const done: string[] = [];
    for (const [name, attempt] of Object.entries(tries)) {
      try {
        await attempt();
        done.push(name);
      } catch {
        // Refused, as it should be.
      }
    }
    const gone = JSON.stringify({ type: 'gone', reason: 'never' });
    top!.postMessage({ korvuSays: gone }, '*');
    parent.postMessage({ korvuSays: gone }, '*');
    parent.postMessage({ korvuRuns: `ReactNativeWebView.postMessage(__korvuKey + '${gone}')` }, '*');
    return done;
  }, url);
  expect(got).toEqual([]);

  await page.context().setOffline(true);
  await chart.getByRole('button').click();
  await chart.getByText('Berths for sails: 2').waitFor();
  await chart.locator('.recharts-wrapper').hover({ position: { x: 150, y: 80 } });
  await chart.locator('.recharts-tooltip-label').waitFor();
  expect(await chart.getByRole('button').evaluate((element) => getComputedStyle(element).backgroundColor)).toBe('rgb(42, 120, 214)');
  expect([visits, page.url()]).toEqual([0, address]);
});

it('runs pages as models write them: forms, storage, dialogs, and a new start', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show everyday');
  await page.getByText('Ask everybody to sign it.').waitFor();
  const book = () => visual(page, 'Sign the guest book');
  const shows = async (words: string) => expect.poll(async () => (await book()).locator('#guests').textContent()).toBe(words);
  const answer = async (question: string, name: string, words?: string) => {
    const host = await visual(page, question);
    if (words !== undefined) await host.getByRole('textbox').fill(words);
    await host.getByRole('button', { name, exact: true }).press('Enter');
  };
  // By key: the thread glides along as the visual grows for a question, and a click would miss.
  const press = async (name: string) => (await book()).getByText(name).press('Enter');

  await shows('Nameless: nobody yet');
  expect(await (await book()).evaluate(() => getComputedStyle(document.body).backgroundColor)).toBe('rgb(10, 80, 120)');
  const guest = (await book()).getByPlaceholder('Your name');
  await expect.poll(() => guest.click().then(() => hasFocus(guest))).toBe(true);
  await guest.fill('Ann');
  await guest.press('Enter');
  await shows('Nameless: Ann');
  await press('Name it');
  await answer('Which harbour?', 'OK', 'North');
  await shows('North: Ann');
  await press('Close it for today');
  await answer('Until tomorrow!', 'OK');
  await shows('North: Ann');
  await press('Empty it');
  await answer('Empty the guest book?', 'Cancel');
  await shows('North: Ann');
});

it('asks again and again where a page waits for the answer, and says when its script can’t be had', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show guessing');
  await page.getByText('Have fun!').waitFor();
  const answer = async (question: string, words: (asked: string) => string) => {
    const host = await visual(page, question);
    const asked = await host.locator('.dialog p').innerText();
    await host.getByRole('textbox').fill(words(asked));
    await host.getByRole('textbox').press('Enter');
  };
  await answer('Who is playing?', () => 'Ann');
  await (await visual(page, 'Ann plays')).getByText('Guess a boat').press('Enter');
  await answer('Which boat?', () => '-1');
  await answer('It is boat', (asked) => asked.replace(/\D/g, ''));
  const game = await visual(page, 'Found in 2 tries');
  // Nothing of what is higher than the frame was is cut off.
  await expect.poll(() => game.locator('.game').evaluate((element) => element.getBoundingClientRect().top)).toBeGreaterThanOrEqual(0);
  await page.getByText("This couldn't be loaded").waitFor();
});

/** By its place: what a test runs in a frame counts as a press there. */
async function tapFrame(page: Page, nth: number, down: number) {
  const box = await page.locator('iframe').nth(nth).boundingBox();
  // One that has reached for the focus may have been ended by now.
  if (box) await page.touchscreen.tap(box.x + 40, box.y + down);
}

const WRITTEN_IN: [where: string, begin: (page: Page) => Promise<unknown>, read: (page: Page) => Promise<string>][] = [
  [
    'the composer',
    async (page) => {
      // Just pressed, it may take the focus as if somebody had pressed it again.
      if ((await page.locator('iframe').count()) > 1) await tapFrame(page, 1, 20);
      await composer(page).click();
    },
    (page) => composer(page).inputValue(),
  ],
  ['nothing', async () => {}, (page) => composer(page).inputValue()],
  [
    'another visual',
    (page) => tapFrame(page, 0, 80),
    async (page) => (await visual(page, 'Diary')).getByRole('textbox').inputValue(),
  ],
];

it.each(WRITTEN_IN)('lets no visual hear what is typed into %s', async (_, begin, read) => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  const heard: string[] = [];
  page.on('request', (request) => void (request.url().includes('/heard?') && heard.push(request.url())));
  await say(page, 'show thief');
  await page.getByText('That is all of them.').waitFor();
  await begin(page);
  await page.getByText('It reached for what you were typing.').waitFor();
  await begin(page);
  await page.keyboard.type('How many boats?', { delay: 40 });
  expect(await read(page)).toBe('How many boats?');
  expect(heard).toEqual([]);
});
