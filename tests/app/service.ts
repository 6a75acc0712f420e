import { spawn } from 'node:child_process';
import { setTimeout as wait } from 'node:timers/promises';
import { chromium } from 'playwright-core';
import type { TestProject } from 'vitest/node';

import { freePort, root } from '../../scripts/lib/need.mjs';

declare module 'vitest' {
  interface ProvidedContext {
    address: string;
    browser: string;
  }
}

/** Starts the service with the exported app and one browser for all tests of the running app. */
export default async function setup(project: TestProject) {
  const port = await freePort();
  const address = `http://127.0.0.1:${port}`;
  const service = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts', '--port', String(port), '--static', 'dist/web'], { cwd: root, stdio: 'inherit' });
  const browser = await chromium.launchServer({
    executablePath: process.env.KORVU_BROWSER ?? '/usr/bin/chromium',
    args: ['--disable-background-networking', '--disable-component-update', '--disable-sync'],
  });
  for (let tries = 0; ; tries++) {
    if (await fetch(address).then((answer) => answer.ok, () => false)) break;
    if (tries > 100) throw new Error('The service did not start.');
    await wait(100);
  }
  project.provide('address', address);
  project.provide('browser', browser.wsEndpoint());
  return async () => {
    await browser.close();
    service.kill();
  };
}
