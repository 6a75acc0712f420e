/*
 * One test leads an artificial finger over a chart in a reloaded thread, in three ways. A swipe to
 * the side and an upward one after a hold must read values and leave the page where it is, while a
 * quick upward one must scroll. Observers on the drawings collect changes in a global of the page,
 * which is checked after the two reading swipes and before the scrolling one.
 */
import { expect, it } from 'vitest';

import { button, fingers, openSignedIn, say, service, threadRow } from './app';

it('lets a finger read a chart without drawing it anew, and still scroll the thread', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show charts');
  await page.getByText('Each of them turns over').waitFor();
  await page.reload();
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Charts').click();

  const chart = page.getByRole('img', { name: 'Electricity by source' });
  await chart.scrollIntoViewIfNeeded();
  await chart.evaluate((element) => {
    const changes: string[] = [];
    Object.assign(globalThis, { changes });
    // Attributes are watched too, so moving or recolouring a single shape counts as drawing anew.
    // What stands outside the svg elements may change freely.
    const watcher = new MutationObserver((seen) => changes.push(...seen.map(({ type }) => type)));
    for (const drawing of element.querySelectorAll('svg')) watcher.observe(drawing, { subtree: true, childList: true, attributes: true });
  });
  const touch = await fingers(page);
  /** Leads a finger over the chart, and gives what can be read before it is lifted. */
  const swipe = async (across: number, down: number, hold = 0) => {
    const { x, y } = (await chart.boundingBox())!;
    // Gives the point at a part of the way: for a swipe of 150 across, the half lies at x + 175, y
    // + 150.
    const at = (part: number): [number, number] => [x + 100 + across * part, y + 150 + down * part];
    await touch('touchStart', at(0));
    await page.waitForTimeout(hold);
    for (let step = 1; step <= 10; step++) await touch('touchMove', at(step / 10));
    // The second frame starts after the first has been drawn, so the effect of the last move is
    // there to be read.
    await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))));
    const isRead = await chart.getByText('Total', { exact: true }).isVisible();
    await touch('touchEnd');
    // Scrolling down moves the chart up, so its top shrinks: from 300 to 230 gives 70.
    return { isRead, scrolled: Math.round(y - (await chart.boundingBox())!.y) };
  };

  expect(await swipe(150, 0)).toEqual({ isRead: true, scrolled: 0 });
  expect(await swipe(0, -60, 400)).toEqual({ isRead: true, scrolled: 0 });
  expect(await page.evaluate(() => (globalThis as { changes?: string[] }).changes)).toEqual([]);

  // Without a hold, the same direction belongs to the page. More than half of the 100 pixels is
  // enough, since a browser may use up some of the way before it starts to scroll.
  const { isRead, scrolled } = await swipe(0, -100);
  expect(isRead).toBe(false);
  expect(scrolled).toBeGreaterThan(50);
  // The drawer has stayed shut.
  await button(page, 'Open sidebar').click({ trial: true });
});
