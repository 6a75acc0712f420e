// What a bench of the running app works with: Korvu in a phone-sized Chromium, beside a local service of its own.
import { setTimeout as wait } from 'node:timers/promises';
import { chromium } from 'playwright-core';

import { needBrowser } from '../lib/need.mjs';
import { browserArgs, makeExport, serveApp, webExport } from '../lib/running-app.mjs';
import { watchRows } from './transcript-rows.mjs';

const PASSWORD = 'korvu-demo-1';

/** Exports the app and runs the benches, each of which gives rows for the table: what, Korvu, what it is compared with, and who runs it if not the browser. */
export async function runInApp(benches) {
  const executablePath = await needBrowser();
  makeExport(webExport);
  const server = await serveApp();
  const rows = [];
  try {
    for (const bench of benches) rows.push(...(await bench((flags) => signIn(server.address, executablePath, flags))));
  } finally {
    server.stop();
  }
  return rows.map(([what, own, compared = '', runBy = 'Chromium']) => [what, runBy, own, compared]);
}

/** A new account's app, in a browser of its own. */
async function signIn(address, executablePath, flags = []) {
  const browser = await chromium.launch({ executablePath, args: [...browserArgs, ...flags] });
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, baseURL: address });
  const page = await context.newPage();
  const devtools = await context.newCDPSession(page);
  const email = `bench-${Date.now()}@example.com`;

  const service = async (name, body) => {
    const answer = await fetch(`${address}/service/${name}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(body),
    });
    if (!answer.ok) throw new Error(await answer.text());
  };
  await service('join', { email, password: PASSWORD });
  await page.addInitScript(watchRows);
  await page.goto('/');
  await page.getByPlaceholder('Email').fill(email);
  await page.getByPlaceholder('Password').fill(PASSWORD);
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  await page.getByRole('textbox', { name: 'Message' }).waitFor();
  await devtools.send('Performance.enable');

  return {
    page,
    /** Turns a switch of the service for this account. */
    turn: (name, body) => service(name, { account: email, ...body }),
    seed: (title, turns) => service('run', { account: email, call: 'threads.seed', args: { title, turns } }),

    async say(words) {
      await page.getByRole('textbox', { name: 'Message' }).fill(words);
      await page.getByRole('button', { name: 'Send', exact: true }).click();
    },

    /** Opens a thread from the list, which may take a moment to come to rest. Gives the milliseconds until its last message is there. */
    async openThread(title, rest = 0) {
      await page.getByRole('button', { name: 'Open sidebar' }).click();
      await page.getByText(title, { exact: true }).first().waitFor();
      await wait(rest);
      return page.evaluate((name) => {
        const former = window.transcript.lastRow();
        const entry = [...document.querySelectorAll('*')].findLast((element) => element.textContent === name);
        const start = performance.now();
        entry.click();
        return new Promise((resolve) => {
          const look = () => {
            const last = window.transcript.lastRow();
            if (last && last !== former) setTimeout(() => resolve(performance.now() - start));
            else requestAnimationFrame(look);
          };
          look();
        });
      }, title);
    },

    /** Milliseconds of script since the page was opened. */
    async scriptTime() {
      const { metrics } = await devtools.send('Performance.getMetrics');
      return 1000 * metrics.find(({ name }) => name === 'ScriptDuration').value;
    },

    /** Bytes that the scripts hold after everything unused has been let go. */
    async heap() {
      for (let round = 0; round < 3; round++) await devtools.send('HeapProfiler.collectGarbage');
      return (await devtools.send('Runtime.getHeapUsage')).usedSize;
    },

    close: () => browser.close(),
  };
}
