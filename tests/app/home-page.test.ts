import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { starters } from '../../service/replies';
import { openApp, openSignedIn, PASSWORD, service, signIn } from './app';

/** Where the middle of a mark is in the window, and how wide it is. */
type Mark = { x: number; y: number; width: number };

const [first, second, third, fourth] = starters.map(({ prompt }) => prompt);

const field = (page: Page) => page.getByRole('textbox', { name: 'Message' });
const row = (page: Page, prompt = '') => page.getByRole('button', { name: prompt, exact: true });

async function openHome() {
  const { page } = await openSignedIn({ hasTouch: false });
  await field(page).waitFor();
  return page;
}

async function drag(page: Page, prompt: string | undefined, distance: number) {
  await row(page, prompt).click({ trial: true });
  const { x, y, height } = (await row(page, prompt).boundingBox())!;
  await page.mouse.move(x + 300, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(x + 300 + distance, y + height / 2, { steps: 8 });
  // A finger that rests flings nothing, and the longer it rests the better.
  await page.waitForTimeout(200);
  await page.mouse.up();
}

it('the splash’s mark lands on the greeting’s, and no frame shows two marks or none', async () => {
  const page = await openHome();
  await page.addInitScript(() => {
    const frames: Mark[][] = Object.assign(window, { frames: [] }).frames;
    const opacity = (element: Element | null): number =>
      element ? Number(getComputedStyle(element).opacity) * opacity(element.parentElement) : 1;
    const look = () => {
      const marks = new Map<string, Mark>();
      for (const mark of document.querySelectorAll('svg[viewBox="0 0 180 182"]')) {
        const { x, y, width, height } = mark.getBoundingClientRect();
        const middle = { x: x + width / 2, y: y + height / 2, width };
        if (opacity(mark) > 0.05) marks.set([middle.x, middle.y].map(Math.round).join(), middle);
      }
      if (marks.size || frames.length) frames.push([...marks.values()]);
      requestAnimationFrame(look);
    };
    requestAnimationFrame(look);
  });
  await page.reload();
  await row(page, third).waitFor();
  // The curtain has gone with its marks.
  await expect.poll(() => page.locator('svg[viewBox="0 0 180 182"]').count()).toBe(1);

  const frames = await page.evaluate(() => (window as unknown as { frames: Mark[][] }).frames);
  expect(new Set(frames.map((marks) => marks.length))).toEqual(new Set([1]));
  const marks = frames.flat();
  const start = marks[0]!;
  const landed = marks.at(-1)!;
  // It shrinks as it flies, so any frame of the flight tells where it is bound. A busy machine may draw none.
  const flying = marks.findLast(({ width }) => width > landed.width + 0.1 && width < start.width) ?? landed;
  const done = (start.width - flying.width) / (start.width - landed.width);
  expect(Math.abs(start.x + (flying.x - start.x) / done - landed.x)).toBeLessThan(2);
  expect(Math.abs(start.y + (flying.y - start.y) / done - landed.y)).toBeLessThan(2);
  expect(landed.y).toBeLessThan(start.y - 50);
});

it('a suggestion goes into the message box, or away with a swipe while the others keep their places', async () => {
  const page = await openHome();
  const shown = async () => {
    const buttons = await page.getByRole('button').allTextContents();
    return buttons.filter((text) => starters.some(({ prompt }) => prompt === text));
  };
  await row(page, third).waitFor();

  await drag(page, second, -60);
  await expect.poll(async () => (await row(page, second).boundingBox())?.x).toBe((await row(page, first).boundingBox())?.x);
  expect(await field(page).inputValue()).toBe('');

  await drag(page, second, -200);
  await row(page, fourth).waitFor();
  expect(await shown()).toEqual([first, fourth, third]);

  await row(page, fourth).click();
  await expect.poll(() => field(page).inputValue()).toBe(fourth);
});

it('offers no suggestion in the place of what somebody has written', async () => {
  const page = await openHome();
  await row(page, third).waitFor();
  await field(page).fill('Half a thought');
  await field(page).blur();
  await row(page, third).waitFor({ state: 'detached' });
  await field(page).fill('');
  await field(page).blur();
  await row(page, third).click();
  await expect.poll(() => field(page).inputValue()).toBe(third);
});

it('greets somebody with a very long name on lines of their own', async () => {
  const person = { email: `maximiliane.konstantinopolitanische${Date.now()}@example.com`, password: PASSWORD };
  await service('join', person);
  const page = await openApp();
  // One of the greetings does without the name. It isn't among the first ones.
  await page.addInitScript(() => {
    const { random } = Math;
    Math.random = () => random() / 5;
  });
  await page.reload();
  await signIn(page, person);
  const { x, width } = (await page.getByRole('heading', { name: /maximiliane/i }).getByText(/^maximiliane/i).boundingBox())!;
  expect(x).toBeGreaterThanOrEqual(0);
  expect(x + width).toBeLessThanOrEqual(390);
});

it('shows only suggestions that stand whole above the message box', async () => {
  const person = { email: 'bo@example.com', password: PASSWORD };
  await service('join', person);
  const page = await openApp('/', { viewport: { width: 667, height: 375 } });
  await signIn(page, person);
  await row(page, second).waitFor();
  const last = (await row(page, second).boundingBox())!;
  expect(last.y + last.height).toBeLessThan((await row(page, 'Dictate').boundingBox())!.y);
  expect(await row(page, third).count()).toBe(0);
});
