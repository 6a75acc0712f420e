import type { TestProject } from 'vitest/node';

import { serveApp } from '../../scripts/lib/running-app.mjs';

declare module 'vitest' {
  interface ProvidedContext {
    address: string;
  }
}

/** Starts the service with the exported app for all tests of the running app. */
export default async function setup(project: TestProject) {
  const app = await serveApp();
  project.provide('address', app.address);
  return app.stop;
}
