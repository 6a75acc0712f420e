import { chromium } from 'playwright-core';
import type { TestProject } from 'vitest/node';

import { serveApp, testBrowser } from '../../scripts/lib/running-app.mjs';

declare module 'vitest' {
  interface ProvidedContext {
    address: string;
    browser: string;
  }
}

/** Starts the service with the exported app and one browser for all tests of the running app. */
export default async function setup(project: TestProject) {
  const browser = await chromium.launchServer(testBrowser);
  const app = await serveApp();
  project.provide('address', app.address);
  project.provide('browser', browser.wsEndpoint());
  return async () => {
    await browser.close();
    app.stop();
  };
}
