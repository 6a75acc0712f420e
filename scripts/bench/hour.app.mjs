// Whether the app grows while it is used: threads, settings and the library, opened and left again and again.
import { setTimeout as wait } from 'node:timers/promises';

import { size } from './figures.mjs';

const ROUNDS = 25;
/** By then everything has been fetched and drawn once. */
const WARM = 5;
const THREADS = ['First', 'Second', 'Third'];

export async function bench(open) {
  const app = await open();
  const button = (name) => app.page.getByRole('button', { name, exact: true });
  for (const title of THREADS) await app.seed(title, 20);

  let early = 0;
  for (let round = 1; round <= ROUNDS; round++) {
    for (const title of THREADS) await app.openThread(title, 300);
    await button('Open sidebar').click();
    for (const sheet of ['Settings', 'Library']) {
      await button(sheet).click();
      await wait(500);
      await app.page.evaluate(() => history.back());
      await wait(500);
    }
    await button('New thread').click();
    await wait(300);
    if (round === WARM) early = await app.heap();
  }
  const late = await app.heap();
  await app.close();
  return [[`memory of scripts after ${ROUNDS} rounds through threads, settings and library`, size(late), `after ${WARM}: ${size(early)}`]];
}
