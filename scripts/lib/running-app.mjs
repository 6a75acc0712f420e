import { spawn } from 'node:child_process';
import { setTimeout as wait } from 'node:timers/promises';

import { freePort, root } from './need.mjs';

/** The export of the app, gallery included, that the tests and benches of the running app open. */
export const webExport = {
  folder: 'dist/web',
  args: ['node_modules/expo/bin/cli', 'export', '-p', 'web', '--output-dir', 'dist/web'],
  env: { EXPO_PUBLIC_CONVEX_URL: '/', EXPO_PUBLIC_GALLERY: '1' },
};

/** The phones' own bundles. */
export const phoneExport = {
  folder: 'dist/phones',
  args: ['node_modules/expo/bin/cli', 'export', '-p', 'ios', '-p', 'android', '--output-dir', 'dist/phones'],
};

export const browserArgs = ['--disable-background-networking', '--disable-component-update', '--disable-sync'];

/** How tests start a browser. */
export const testBrowser = { executablePath: process.env.KORVU_BROWSER ?? '/usr/bin/chromium', args: browserArgs };

/** Serves the exported app with a local service of its own. */
export async function serveApp() {
  const port = await freePort();
  const address = `http://127.0.0.1:${port}`;
  const service = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts', '--port', String(port), '--static', webExport.folder], { cwd: root, stdio: ['ignore', 'ignore', 'inherit'] });
  for (let tries = 0; ; tries++) {
    if (await fetch(address).then((answer) => answer.ok, () => false)) break;
    if (tries > 100) {
      service.kill();
      throw new Error('The service did not start.');
    }
    await wait(100);
  }
  return { address, stop: () => service.kill() };
}
