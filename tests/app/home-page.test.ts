import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { starters } from '../../service/replies';
import { newAccount, openApp, signIn } from './app';

const [first, second, third, fourth] = starters.map(({ prompt }) => prompt);

const field = (page: Page) => page.getByRole('textbox', { name: 'Message' });
const row = (page: Page, prompt = '') => page.getByRole('button', { name: prompt, exact: true });

async function openHome() {
  const page = await openApp('/', { hasTouch: false });
  await signIn(page, await newAccount());
  await field(page).waitFor();
  return page;
}

async function drag(page: Page, prompt: string | undefined, distance: number) {
  const { x, y, height } = (await row(page, prompt).boundingBox())!;
  await page.mouse.move(x + 300, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(x + 300 + distance, y + height / 2, { steps: 8 });
  // A finger that rests flings nothing.
  await page.waitForTimeout(200);
  await page.mouse.up();
}

it('the splash’s mark lands on the greeting’s, and no frame shows two marks or none', async () => {
  const page = await openHome();
  await page.addInitScript(() => {
    const seen: string[][] = Object.assign(window, { seen: [] }).seen;
    const opacity = (element: Element | null): number =>
      element ? Number(getComputedStyle(element).opacity) * opacity(element.parentElement) : 1;
    const look = () => {
      const marks = [...document.querySelectorAll('svg[viewBox="0 0 180 182"]')].filter((mark) => opacity(mark) > 0.05);
      const places = marks.map((mark) => {
        const { x, y, width, height } = mark.getBoundingClientRect();
        return [x + width / 2, y + height / 2].map(Math.round).join();
      });
      if (document.body) seen.push([...new Set(places)]);
      requestAnimationFrame(look);
    };
    requestAnimationFrame(look);
  });
  await page.reload();
  await row(page, third).waitFor();
  await page.waitForTimeout(1500);

  const frames = await page.evaluate(() => (window as unknown as { seen: string[][] }).seen);
  expect(new Set(frames.map((places) => places.length))).toEqual(new Set([1]));
  const [landed, before] = [...new Set(frames.flat())].reverse().map((place) => place.split(',').map(Number));
  expect(landed![1]).toBeLessThan(844 / 2 - 50);
  expect(Math.hypot(landed![0]! - before![0]!, landed![1]! - before![1]!)).toBeLessThan(5);
});

it('a suggestion goes into the message box, or away with a swipe while the others keep their places', async () => {
  const page = await openHome();
  const heightOf = async (prompt?: string) => (await row(page, prompt).boundingBox())?.y;
  await row(page, third).waitFor();
  const places = [await heightOf(first), await heightOf(second), await heightOf(third)];

  await drag(page, second, -60);
  await expect.poll(async () => (await row(page, second).boundingBox())?.x).toBe((await row(page, first).boundingBox())?.x);
  expect(await field(page).inputValue()).toBe('');

  await drag(page, second, -200);
  await row(page, fourth).waitFor();
  expect([await heightOf(first), await heightOf(fourth), await heightOf(third)]).toEqual(places);
  expect(await row(page, second).count()).toBe(0);

  await row(page, fourth).click();
  expect(await field(page).inputValue()).toBe(fourth);
});
