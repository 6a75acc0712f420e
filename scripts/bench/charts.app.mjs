// What a chart of 5,000 points costs: drawing it, and reading it with a finger.
import { setTimeout as wait } from 'node:timers/promises';

import { middle, ms } from './figures.mjs';

const FRAMES = 120;

export async function bench(open) {
  const { page, say, scriptTime, close } = await open();
  await say('show long chart');
  await page.getByText('That was it.').waitFor();
  await wait(2000);

  const chart = page.getByRole('img', { name: 'Water level' });
  // Turned over and back again it is drawn anew.
  await page.getByRole('button', { name: 'Show table' }).click();
  await wait(500);
  const before = await scriptTime();
  await page.getByRole('button', { name: 'Show chart' }).click();
  await chart.locator('path').last().waitFor({ state: 'attached' });
  const drawing = (await scriptTime()) - before;
  await wait(1000);

  const { x, y, width, height } = await chart.boundingBox();
  const devtools = await page.context().newCDPSession(page);
  const touch = (type, ...touchPoints) => devtools.send('Input.dispatchTouchEvent', { type, touchPoints });
  const at = (frame) => ({ x: x + 40 + (frame / FRAMES) * (width - 60), y: y + height / 2 });
  await touch('touchStart', at(0));
  const times = [];
  for (let frame = 1; frame <= FRAMES; frame++) {
    const start = await scriptTime();
    await touch('touchMove', at(frame));
    await page.evaluate(() => new Promise(requestAnimationFrame));
    times.push((await scriptTime()) - start);
  }
  const isRead = await chart.getByText('Level', { exact: true }).isVisible();
  await touch('touchEnd');
  await close();
  if (!isRead) throw new Error('The finger did not read the chart.');
  return [
    ['drawing a chart of 5,000 points', ms(drawing)],
    ['a frame while a finger reads it', ms(middle(times)), `at worst ${ms(Math.max(...times))}`],
  ];
}
