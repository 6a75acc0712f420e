// `npm start`: the local service and the app on one port.
import { spawn } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';

import { freePort, giveUp, isFree, needNode, needPackages, root } from './lib/need.mjs';

needNode();

/**
 * Only an unset PORT gives 4400. An empty one becomes 0 and fails the range check below, as 80.5
 * fails the integer check.
 */
const port = Number(process.env.PORT ?? 4400);
const host = process.env.KORVU_HOST ?? '127.0.0.1';
if (!Number.isInteger(port) || port < 1 || port > 65535) giveUp(`PORT is "${process.env.PORT}", which is no port number.`);
if (!(await isFree(port, host))) giveUp(`Port ${port} is in use. Choose another one: PORT=${port + 1} npm start`);
needPackages();

const log = path.join(root, '.expo/start.log');
fs.mkdirSync(path.dirname(log), { recursive: true });
/**
 * Opening with 'w' empties the log of the run before. The bundler writes both its output and its
 * errors through this one descriptor.
 */
const logFile = fs.openSync(log, 'w');
const bundlerPort = await freePort();

const children = [
  spawn(process.execPath, ['node_modules/expo/bin/cli', 'start', '--localhost', '--port', String(bundlerPort)], {
    cwd: root,
    stdio: ['ignore', logFile, logFile],
    env: { ...process.env, EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1' },
  }),
  spawn(process.execPath, ['--import', 'tsx', 'service/main.ts', '--port', String(port), '--host', host, '--proxy', `http://127.0.0.1:${bundlerPort}`], {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
  }),
];

let stopping = false;
/**
 * Children would outlive a parent that merely exits, so they are killed first. The flag keeps a
 * second signal or a child's own exit from starting this again.
 */
function stop(code) {
  if (stopping) return;
  stopping = true;
  for (const child of children) child.kill();
  process.exit(code);
}
process.on('SIGINT', () => stop(0));
process.on('SIGTERM', () => stop(0));
for (const child of children) {
  child.on('exit', (code) => {
    if (stopping) return;
    console.error(`Korvu has stopped. The bundler's words are in ${path.relative(process.cwd(), log)}.`);
    // A child ended by a signal has the code null, and one that ends by itself with 0 still leaves
    // the app broken: both become 1, while 3 stays 3.
    stop(code || 1);
  });
}

const address = `http://${host === '0.0.0.0' ? '127.0.0.1' : host}:${port}`;
console.log('Building the app …');
await firstPage(address);
console.log(`
  Korvu is ready:  ${address}
  Sign in with:    demo@example.com  /  korvu-demo-1
`);

/** Waits until the page and its script answer, so that the first visit is quick. */
async function firstPage(address) {
  // There is no limit of tries: the loop ends with a loaded script, or with the process when a
  // child exits and `stop` is called.
  for (;;) {
    try {
      const page = await fetch(address);
      const script = /<script src="([^"]+)"/.exec(await page.text())?.[1];
      if (page.ok && script) {
        // The address comes out of HTML, where `?a=1&amp;b=2` stands for `?a=1&b=2`. Reading the
        // body to its end waits until the whole script has been delivered.
        await (await fetch(new URL(script.replaceAll('&amp;', '&'), address))).arrayBuffer();
        return;
      }
    } catch {
      // The bundler is still starting.
    }
    await new Promise((resolve) => setTimeout(resolve, 300));
  }
}
