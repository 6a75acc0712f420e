import { expect, it } from 'vitest';

import { button, fingers, openSignedIn, say, service, threadRow } from './app';

/** The stages of the diagrams, by what screen readers call them. */
const STAGES = ['Flowchart', 'Sequence diagram', 'State diagram', 'Pie chart'].map((kind) => `[role=img][aria-label^="${kind}"]`).join();

it('draws each diagram of a reply with two pages at most, moves nothing when the thread is opened again, and is zoomed by hand', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  const drawn = button(page, 'Expand diagram');
  await page.evaluate((stages) => {
    const seen = { pages: 0, distances: new Set<number>() };
    Object.assign(globalThis, { seen });
    const look = () => {
      const cards = [...document.querySelectorAll<HTMLElement>(stages)];
      const pages = cards.flatMap((card) => [...card.querySelectorAll('div')]).filter((element) => element.shadowRoot);
      seen.pages = Math.max(seen.pages, pages.length);
      const end = [...document.querySelectorAll('div')].find((element) => element.textContent?.startsWith('And here the reply stops'));
      const first = cards[0]?.getBoundingClientRect();
      // A page that is being opened grows as a whole.
      const scale = first ? first.width / cards[0]!.offsetWidth : 0;
      if (end && first && scale) seen.distances.add(Math.round((end.getBoundingClientRect().top - first.top) / scale));
      requestAnimationFrame(look);
    };
    look();
  }, STAGES);

  await say(page, 'show diagrams');
  await page.getByText('Couldn’t draw this diagram').waitFor();
  await expect.poll(() => drawn.count()).toBe(4);

  await button(page, 'New thread').first().click();
  await expect.poll(() => drawn.count()).toBe(0);
  await page.evaluate(() => (globalThis as unknown as { seen: { distances: Set<number> } }).seen.distances.clear());
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'How a parcel travels').click();
  await page.getByText('Couldn’t draw this diagram').waitFor();
  const seen = await page.evaluate(() => {
    const { pages, distances } = (globalThis as unknown as { seen: { pages: number; distances: Set<number> } }).seen;
    return { pages, moved: Math.max(...distances) - Math.min(...distances) > 3 };
  });
  expect(seen).toEqual({ pages: 2, moved: false });

  const cards = page.locator(STAGES);
  const pictures = () => cards.evaluateAll((all) => all.map((card) => card.querySelector('img') !== null));
  await expect.poll(async () => (await pictures()).filter(Boolean).length).toBe(2);
  const picture = (await pictures()).indexOf(true);
  await cards.nth(picture).hover();
  await page.keyboard.down('Control');
  await page.mouse.wheel(0, -10);
  await page.keyboard.up('Control');
  await expect.poll(() => button(page, 'Reset view').nth(picture).isEnabled()).toBe(true);

  await button(page, 'Expand diagram').first().click();
  await button(page, 'Share diagram').waitFor();
  const width = () =>
    page.evaluate(() => {
      const parts = [...document.querySelectorAll('dialog [role=img] div')];
      return parts.map((part) => part.shadowRoot?.querySelector('svg')?.getBoundingClientRect().width ?? 0).find(Boolean) ?? 0;
    });
  await expect.poll(width).toBeGreaterThan(0);
  const atRest = await width();
  const stage = page.locator('dialog [role=img]').first();
  await expect.poll(() => stage.press('+').then(width)).toBeGreaterThan(1.5 * atRest);
  const side = () => stage.evaluate((element) => [...element.querySelectorAll('div')].map((part) => part.shadowRoot?.querySelector('svg')?.getBoundingClientRect().y).find((y) => y !== undefined)!);
  const before = await side();
  await stage.press('ArrowDown');
  await expect.poll(side).toBeLessThan(before - 30);
  await expect.poll(() => stage.press('-').then(width)).toBe(atRest);
  const touch = await fingers(page);
  // One finger is on the drawing and the other beside it.
  const pinch = async () => {
    await touch('touchStart', [195, 420], [50, 420]);
    await touch('touchMove', [250, 420], [30, 420]);
    await touch('touchMove', [300, 420], [5, 420]);
    await touch('touchEnd');
    return width();
  };
  // While the viewer comes it takes no touch.
  await expect.poll(pinch).toBeGreaterThan(1.5 * atRest);
  await page.keyboard.press('Escape');
  await expect.poll(() => button(page, 'Share diagram').count()).toBe(0);
});
