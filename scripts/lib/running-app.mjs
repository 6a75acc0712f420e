import { spawn, spawnSync } from 'node:child_process';
import { setTimeout as wait } from 'node:timers/promises';

import { freePort, giveUp, root } from './need.mjs';

/** For whatever is built or run to be tested: nobody's own settings in `.env.local` reach it. */
export const plainEnv = { EXPO_NO_DOTENV: '1', EXPO_NO_TELEMETRY: '1', CI: '1', FORCE_COLOR: '0' };

/** The export of the app, gallery included, that the tests and benches of the running app open. */
export const webExport = {
  folder: 'dist/web',
  args: ['node_modules/expo/bin/cli', 'export', '-p', 'web', '--output-dir', 'dist/web'],
  env: { EXPO_PUBLIC_CONVEX_URL: '/', EXPO_PUBLIC_GALLERY: '1' },
};

const exportPhones = ['node_modules/expo/bin/cli', 'export', '-p', 'ios', '-p', 'android', '--output-dir'];

/** The phones' own bundles. */
export const phoneExport = { folder: 'dist/phones', args: [...exportPhones, 'dist/phones'] };

/** The same before they are compiled, for the local service. Their tests run them, and see that they can be compiled. */
export const phoneScripts = {
  folder: 'dist/phone-scripts',
  args: [...exportPhones, 'dist/phone-scripts', '--no-bytecode', '--no-minify'],
  env: { EXPO_PUBLIC_CONVEX_URL: '/' },
};

/** Makes one of these exports and waits for it. */
export function makeExport({ args, env }) {
  const { status, stderr } = spawnSync(process.execPath, args, { cwd: root, encoding: 'utf8', env: { ...process.env, ...plainEnv, ...env } });
  if (status !== 0) giveUp(`The app could not be exported.\n${stderr}`);
}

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
    if (service.exitCode !== null || tries > 600) {
      service.kill();
      throw new Error('The service did not start.');
    }
    await wait(100);
  }
  return { address, stop: () => service.kill() };
}
