// How much a thread costs, and that its length does not matter.
import { setTimeout as wait } from 'node:timers/promises';

import { middle, ms, size } from './figures.mjs';

/** In turns of a message and its reply. Both threads end with the same ones. */
const LONG = 250;
const SHORT = 5;

export async function bench(open) {
  return [...(await opening(open)), ...(await streaming(open)), ...(await memory(open))];
}

async function opening(open) {
  const app = await open();
  await app.seed('Other', 1);
  await app.seed('Short', SHORT);
  await app.seed('Long', LONG);
  const rows = {};
  for (const title of ['Short', 'Long']) {
    await app.openThread(title);
    // Its window has filled up by then, and the phone has its copy.
    await wait(3000);
    rows[title] = await app.page.evaluate(() => window.transcript.rowCount());
  }

  // So late that only the copies can be what shows.
  await app.turn('delay', { ms: 5000 });
  const times = { Short: [], Long: [], Other: [] };
  for (let round = 0; round < 9; round++) {
    for (const title of ['Other', 'Short', 'Other', 'Long']) times[title].push(await app.openThread(title, 500));
  }
  await app.close();
  return [
    [`rows drawn of a thread of ${2 * LONG} messages`, String(rows.Long), `of ${2 * SHORT} messages: ${rows.Short}`],
    ['opening it from the phone’s copy', ms(middle(times.Long)), `of ${2 * SHORT} messages: ${ms(middle(times.Short))}`],
  ];
}

async function streaming(open) {
  const app = await open();
  await app.seed('Short', SHORT);
  await app.seed('Long', LONG);
  let steps = 0;
  app.page.on('websocket', (socket) => socket.on('framereceived', () => (steps += 1)));
  // The connection that is counted is a new one.
  await app.turn('cut', {});

  const measured = {};
  for (const title of ['Short', 'Long']) {
    await app.openThread(title);
    await wait(2000);
    await app.say('show long');
    await wait(3000);
    await app.page.evaluate(() => (window.transcript.drawn = []));
    const before = { steps, time: await app.scriptTime() };
    await wait(10_000);
    const time = ((await app.scriptTime()) - before.time) / (steps - before.steps);
    const drawn = await app.page.evaluate(() => new Set(window.transcript.drawn).size);
    measured[title] = { time, drawn };
    await app.page.getByRole('button', { name: 'Stop', exact: true }).click();
    await wait(1000);
  }
  await app.close();
  return [
    ['rows drawn again while its last reply grows', String(measured.Long.drawn), `of ${2 * SHORT} messages: ${measured.Short.drawn}`],
    ['script for each step of that reply', ms(measured.Long.time), `of ${2 * SHORT} messages: ${ms(measured.Short.time)}`],
  ];
}

async function memory(open) {
  // Machine code is compiled for as long as the app is used, and phones have none.
  const app = await open(['--js-flags=--no-opt --no-maglev --no-sparkplug --regexp-interpret-all']);
  const titles = Array.from({ length: 10 }, (_, index) => `Thread ${index + 1}`);
  for (const title of titles) await app.seed(title, 10);
  const visitAll = async (times) => {
    for (let round = 0; round < times; round++) for (const title of titles) await app.openThread(title);
    await wait(3000);
    return app.heap();
  };
  const before = await visitAll(2);
  const after = await visitAll(20);
  await app.close();
  return [['memory after 20 visits to each of 10 threads', size(after), `before: ${size(before)}`]];
}
