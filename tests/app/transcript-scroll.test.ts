import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { openApp } from './app';

/** Where a sent message rests: under the bar of 48 points and a gap of 12. */
const REST = 60;

async function openThread(options = {}) {
  const page = await openApp('/gallery?page=Scroll', options);
  await page.getByTestId('row-500').waitFor();
  return page;
}

/** How far below the transcript's top something stands. */
const placeOf = (page: Page, id: string) =>
  page.evaluate((testId) => {
    const topOf = (name: string) => document.querySelector(`[data-testid="${name}"]`)!.getBoundingClientRect().top;
    return topOf(testId) - topOf('transcript');
  }, id);

const distanceToEnd = (page: Page) =>
  page.getByTestId('transcript').evaluate((view) => view.scrollHeight - view.clientHeight - view.scrollTop);

const rowCount = (page: Page) => page.getByTestId(/^row-/).count();

it('a thread is at its end in every frame of its opening', async () => {
  const page = await openThread();
  const away = await page.evaluate(async () => {
    const distances: number[] = [];
    [...document.querySelectorAll<HTMLElement>('[role=button]')].find((each) => each.innerText === 'Open 500')!.click();
    for (const end = Date.now() + 1000; Date.now() < end; ) {
      await new Promise(requestAnimationFrame);
      // Once the frame is painted.
      await new Promise((resolve) => setTimeout(resolve));
      const view = document.querySelector('[data-testid=transcript]')!;
      distances.push(view.scrollHeight - view.clientHeight - view.scrollTop);
    }
    return Math.max(...distances);
  });
  expect(away).toBeLessThan(1);
  expect(await rowCount(page)).toBeLessThanOrEqual(30);
});

it('a sent message flies from the composer to the top and stays there while its reply outgrows the screen', async () => {
  const page = await openThread();
  await page.getByLabel('Message').fill('Hello there');
  await page.evaluate(() => {
    const fills: string[] = Object.assign(window, { fills: [] }).fills;
    const look = () => {
      const bubble = document.querySelector('[data-testid=sent-501]');
      const place = bubble?.getBoundingClientRect().top ?? 0;
      if (place > 350 && place < 650) fills.push(getComputedStyle(bubble!.firstElementChild!).opacity);
      requestAnimationFrame(look);
    };
    look();
  });
  await page.getByRole('button', { name: 'Send' }).click();

  const jump = page.getByRole('button', { name: 'Scroll to bottom' });
  await jump.waitFor();
  await page.getByText('Line 60').waitFor();
  expect(await placeOf(page, 'sent-501')).toBeCloseTo(REST, 0);
  // A busy machine may draw no frame of the way, but none of them shows a bubble.
  const fills = await page.evaluate(() => (window as unknown as { fills: string[] }).fills);
  expect(fills.filter((fill) => fill !== '0')).toEqual([]);
  expect(await distanceToEnd(page)).toBeGreaterThan(240);

  await jump.click();
  await expect.poll(() => distanceToEnd(page)).toBeLessThan(1);
  await jump.waitFor({ state: 'detached' });
});

it('with reduced motion the message stands in its place at once, and its reply with it', async () => {
  const page = await openThread({ reducedMotion: 'reduce' });
  await page.getByText('Open 0', { exact: true }).click();
  const firstSeen = page.waitForFunction(() => {
    const [view, bubble, reply] = ['transcript', 'sent-1', 'reply-2'].map((id) => document.querySelector(`[data-testid=${id}]`));
    return bubble && { place: bubble.getBoundingClientRect().top - view!.getBoundingClientRect().top, hasReply: reply !== null };
  });
  await page.getByRole('button', { name: 'Send' }).click();
  expect(await (await firstSeen).jsonValue()).toEqual({ place: 56, hasReply: true });
});

it('earlier messages come in above without moving what is read', async () => {
  const page = await openThread();
  const before = await rowCount(page);
  await page.mouse.move(195, 400);
  for (let turn = 0; turn < 8; turn += 1) {
    const id = await page.evaluate(() => {
      const rows = [...document.querySelectorAll<HTMLElement>('[data-testid^=row-]')];
      return rows.find((row) => row.getBoundingClientRect().top > 100)!.dataset.testid!;
    });
    const place = await placeOf(page, id);
    await page.mouse.wheel(0, -300);
    await expect.poll(() => placeOf(page, id)).toBeCloseTo(place + 300, 0);
    await page.waitForTimeout(200);
    expect(await placeOf(page, id)).toBeCloseTo(place + 300, 0);
  }
  expect(await rowCount(page)).toBeGreaterThan(before + 20);
});
