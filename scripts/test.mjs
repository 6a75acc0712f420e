// `npm test`: types, lint, floors and circles, built pages and unit tests side by side, then the tests of the running app.
// `--phones` also builds the phones' own bundles and runs them.
import { spawn } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';

import { needBrowser, needNode, needPackages, root } from './lib/need.mjs';
import { phoneScripts, plainEnv, webExport } from './lib/running-app.mjs';

needNode();
needPackages();
process.env.KORVU_BROWSER = await needBrowser();

const results = path.join(root, 'test-results');
fs.rmSync(results, { recursive: true, force: true });
fs.mkdirSync(results, { recursive: true });

/** Runs one command and keeps what it says, to be shown whole when it has ended. */
function run(name, bin, args, env = {}) {
  const began = Date.now();
  return new Promise((resolve) => {
    const child = spawn(process.execPath, [bin, ...args], { cwd: root, env: { ...process.env, ...plainEnv, ...env } });
    let said = '';
    child.stdout.on('data', (text) => (said += text));
    child.stderr.on('data', (text) => (said += text));
    child.on('close', (code) => {
      const seconds = ((Date.now() - began) / 1000).toFixed(0);
      console.log(`${code === 0 ? 'ok    ' : 'FAILED'} ${name} (${seconds} s)`);
      if (code !== 0) console.log(said);
      resolve(code === 0);
    });
  });
}

const expo = (name, ...args) => run(name, 'node_modules/expo/bin/cli', args);
const vitest = (name, projects, ...more) =>
  run(name, 'node_modules/vitest/vitest.mjs', ['run', ...projects.flatMap((project) => ['--project', project]), ...more, '--reporter=default', '--reporter=json', `--outputFile=${results}/${name.replaceAll(' ', '-')}.json`]);

const types = async () => (await expo('route types', 'customize', 'tsconfig.json')) && run('types', 'node_modules/typescript/bin/tsc', ['--noEmit']);

const bundle = (name, { args: [bin, ...args], env }) => run(name, bin, args, env);

const phones = async () => (await bundle('phone bundles', phoneScripts)) && vitest('phones', ['ios', 'android']);

const built = bundle('web bundle', webExport);
const passed = await Promise.all([
  built,
  types(),
  run('lint', 'node_modules/eslint/bin/eslint.js', ['.', '--max-warnings=0', '--cache', '--cache-location', 'node_modules/.cache/eslint/']),
  run('floors and circles', 'node_modules/dependency-cruiser/bin/dependency-cruise.mjs', ['src', 'service', '--output-type', 'err']),
  run('built pages', 'scripts/build-pages.mjs', ['--check']),
  vitest('unit tests', ['app', 'service']),
  ...(process.argv.includes('--phones') ? [phones()] : []),
]);
// Alone, so that what moves on the screen is not judged on a busy machine.
if (await built) passed.push(await vitest('running app', ['running']));

const totals = { passed: 0, failed: 0 };
for (const file of fs.readdirSync(results).filter((name) => name.endsWith('.json'))) {
  const report = JSON.parse(fs.readFileSync(path.join(results, file), 'utf8'));
  totals.passed += report.numPassedTests;
  totals.failed += report.numFailedTests;
  const tests = report.testResults.flatMap(({ assertionResults }) => assertionResults);
  for (const { status, fullName, failureMessages } of tests) {
    if (status === 'passed' && failureMessages.length > 0) console.log(`\nPassed only at the second try: ${fullName}\n${failureMessages[0]}`);
  }
}
console.log(`\n${totals.passed} passed, ${totals.failed} failed`);
process.exit(passed.every(Boolean) ? 0 : 1);
