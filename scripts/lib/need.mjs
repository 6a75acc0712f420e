import { execFileSync, spawnSync } from 'node:child_process';
import fs from 'node:fs';
import net from 'node:net';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

// This file must load in older versions of Node, too: it is what tells that they are too old.
export const root = path.resolve(fileURLToPath(import.meta.url), '../../..');

/** Ends the command with one plain sentence. */
export function giveUp(sentence) {
  console.error(sentence);
  process.exit(1);
}

export function needNode() {
  const wanted = [20, 19, 4];
  const have = process.versions.node.split('.').map(Number);
  const place = wanted.findIndex((part, i) => part !== have[i]);
  if (place >= 0 && have[place] < wanted[place]) {
    giveUp(`Korvu needs Node ${wanted.join('.')} or newer; this is Node ${process.versions.node}.`);
  }
}

/** Installs the packages when they are missing or older than the lock file. */
export function needPackages() {
  const installed = path.join(root, 'node_modules/.package-lock.json');
  const lock = path.join(root, 'package-lock.json');
  if (fs.existsSync(installed) && fs.statSync(installed).mtimeMs >= fs.statSync(lock).mtimeMs) return;
  console.log('Installing packages (a few minutes the first time) …');
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' });
  if (status !== 0) giveUp('The packages could not be installed. Check the connection to the npm registry and try again.');
  const now = new Date();
  fs.utimesSync(installed, now, now);
}

const works = (browser) => {
  try {
    execFileSync(browser, ['--version'], { stdio: 'ignore' });
    return true;
  } catch {
    return false;
  }
};

const onPath = () =>
  ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
    .flatMap((name) => (process.env.PATH ?? '').split(path.delimiter).map((dir) => path.join(dir, name)))
    .find((file) => fs.existsSync(file) && works(file));

/** A browser for the tests of the running app: a named one, one on PATH, Playwright's own, or Debian's package. */
export async function needBrowser() {
  const named = process.env.KORVU_BROWSER;
  if (named) return works(named) ? named : giveUp(`KORVU_BROWSER names ${named}, which does not start.`);
  const found = onPath();
  if (found) return found;
  const { chromium } = await import('playwright-core');
  // On a bare system a downloaded browser may lack libraries, which Debian's package brings.
  const own = chromium.executablePath();
  if (works(own)) return own;
  console.log('Fetching a browser for the tests …');
  spawnSync(process.execPath, [path.join(root, 'node_modules/playwright-core/cli.js'), 'install', 'chromium'], { stdio: 'ignore', timeout: 300_000 });
  if (works(own)) return own;
  spawnSync('sh', ['-c', 'apt-get update && apt-get install -y chromium'], { stdio: 'ignore' });
  return onPath() ?? giveUp('No browser was found for the tests. Install Chromium, or name one with KORVU_BROWSER.');
}

export const isFree = (port, host = '127.0.0.1') =>
  new Promise((resolve) => {
    const probe = net.createServer().once('error', () => resolve(false));
    probe.listen(port, host, () => probe.close(() => resolve(true)));
  });

export const freePort = () =>
  new Promise((resolve) => {
    const probe = net.createServer();
    probe.listen(0, '127.0.0.1', () => {
      const { port } = probe.address();
      probe.close(() => resolve(port));
    });
  });
