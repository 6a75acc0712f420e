// How long a frame takes while a slider is dragged in a block.
import { setTimeout as wait } from 'node:timers/promises';

import { middle, ms } from './figures.mjs';

const ELEMENTS = 60;
const FRAMES = 120;

export async function bench(open) {
  const app = await open();
  await app.turn('pace', { pace: 50 });
  await app.say('show many blocks');
  await app.page.getByText('Part 56').waitFor();
  await wait(2000);

  const slider = app.page.getByRole('slider').first();
  await slider.scrollIntoViewIfNeeded();
  const { x, y, width, height } = await slider.boundingBox();
  await app.page.mouse.move(x + 10, y + height / 2);
  await app.page.mouse.down();
  const times = [];
  for (let frame = 0; frame < FRAMES; frame++) {
    const before = await app.scriptTime();
    await app.page.mouse.move(x + 10 + (frame / FRAMES) * (width - 20), y + height / 2);
    await app.page.evaluate(() => new Promise(requestAnimationFrame));
    times.push((await app.scriptTime()) - before);
  }
  await app.page.mouse.up();
  await app.close();
  return [[`a frame while a slider is dragged in a block of ${ELEMENTS} elements`, ms(middle(times)), `at worst ${ms(Math.max(...times))}`]];
}
