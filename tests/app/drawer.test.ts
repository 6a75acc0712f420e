import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, fingers, openSignedIn, say, service, threadRow } from './app';

const reachable = (page: Page, name: string) => button(page, name).and(page.locator(':not([inert] *)'));

/** A finger that moves from one place to another. A busy page may hear of a single step. */
async function swipe(page: Page, from: number, to: number, steps = 20) {
  const touch = await fingers(page);
  await touch('touchStart', [from, 500]);
  for (let step = 1; step <= steps; step++) await touch('touchMove', [from + ((to - from) * step) / steps, 500]);
  await touch('touchEnd');
}

it('a finger draws the thread list out over a thread and puts it away over the list, and a mouse opens nothing by it', async () => {
  const { page, account } = await openSignedIn();
  for (const title of ['Long', 'Other']) {
    await service('run', { account, call: 'threads.seed', args: { title, turns: 12 } });
  }
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Long').click();
  await reachable(page, 'Thread options').waitFor();
  await reachable(page, 'Back to Chat').waitFor({ state: 'detached' });

  await swipe(page, 100, 340);
  await reachable(page, 'Open sidebar').waitFor({ state: 'detached' });
  // What the list covers is out of reach for keys, too.
  for (const name of ['Thread options', 'Voice mode']) expect(await reachable(page, name).count()).toBe(0);
  await swipe(page, 280, 30);
  await reachable(page, 'Open sidebar').waitFor();
  await swipe(page, 100, 340, 1);
  await reachable(page, 'Open sidebar').waitFor({ state: 'detached' });
  await swipe(page, 280, 30, 1);
  await reachable(page, 'Open sidebar').waitFor();

  for (const pressed of [threadRow(page, 'Other'), button(page, 'New thread').last()]) {
    await reachable(page, 'Open sidebar').click();
    const isIn = async () => {
      const box = await pressed.boundingBox();
      return box !== null && box.x >= 0 && box.y + box.height < 844;
    };
    await expect.poll(isIn).toBe(true);
    const { y } = (await pressed.boundingBox())!;
    await page.mouse.move(280, y + 20);
    // Right behind each other, or on a busy machine the row would count as held.
    await Promise.all([page.mouse.down(), page.mouse.move(30, y + 20, { steps: 10 })]);
    await page.mouse.up();
    await reachable(page, 'Open sidebar').waitFor();
  }
  await reachable(page, 'Thread options').click();
  await page.getByRole('dialog').getByText('Long', { exact: true }).waitFor();
});

it('a double tap opens the thread list, and another on "New" begins a chat and opens no thread that lay below it', async () => {
  const { page, account } = await openSignedIn();
  await service('run', { account, call: 'threads.seedMany', args: { count: 30 } });
  const touch = await fingers(page);
  const tapTwice = async (name: string) => {
    await button(page, name).last().click({ trial: true });
    const { x, y, width, height } = (await button(page, name).last().boundingBox())!;
    const twice = [];
    // Not waiting for what the first does, or on a busy machine it would be no double tap.
    for (let taps = 0; taps < 2; taps += 1) {
      twice.push(touch('touchStart', [x + width / 2, y + height / 2]), touch('touchEnd'));
      await new Promise((resolve) => setTimeout(resolve, 120));
    }
    await Promise.all(twice);
    await page.waitForTimeout(1200);
  };
  await tapTwice('Open sidebar');
  await reachable(page, 'Open sidebar').waitFor({ state: 'detached' });
  await tapTwice('New thread');
  await reachable(page, 'Open sidebar').waitFor();
  expect(await button(page, 'Thread options').count()).toBe(0);
});

it('a quick sideways swipe over what is wide scrolls that, and leaves the person in the thread', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 5 });
  await say(page, 'show weather');
  await button(page, 'Retry').waitFor();
  const hours = page.getByText('Now', { exact: true }).first();
  await hours.scrollIntoViewIfNeeded();
  await page.waitForTimeout(1000);
  const { y } = (await hours.boundingBox())!;
  const touch = await fingers(page);
  for (const [from, to] of [[330, 60], [60, 330]] as const) {
    await touch('touchStart', [from, y]);
    for (let step = 1; step <= 4; step++) await touch('touchMove', [from + ((to - from) * step) / 4, y]);
    await touch('touchEnd');
    await page.waitForTimeout(1000);
    expect(await reachable(page, 'Retry').count()).toBe(1);
  }
});
