// How heavy the app is to load, and how much of it has to run before one can write.
import fs from 'node:fs';
import path from 'node:path';
import { gzipSync } from 'node:zlib';

import { root } from '../lib/need.mjs';
import { makeExport, phoneExport, webExport } from '../lib/running-app.mjs';
import { middle, ms, size } from './figures.mjs';

/**
 * The awaits run in order, so the page whose coverage is counted is closed before the start is
 * timed on another.
 */
export const bench = async (open) => [...loadedByBrowsers(), ...(await runFirst(open)), ...(await startTime(open)), ...loadedByPhones()];

/** The scripts that the page names, which all have to be there before anything is drawn. */
function loadedByBrowsers() {
  const exported = path.join(root, webExport.folder);
  const page = fs.readFileSync(path.join(exported, 'index.html'), 'utf8');
  // The pattern stops at a question mark, so `/a.js?v=1` gives `/a.js`, which is joined to the
  // export's folder.
  const scripts = [...page.matchAll(/<script src="([^"?]+)/g)].map(([, name]) => fs.readFileSync(path.join(exported, name)));
  const total = scripts.reduce((bytes, script) => bytes + script.length, 0);
  const packed = scripts.reduce((bytes, script) => bytes + gzipSync(script).length, 0);
  return [['script that a browser loads first', size(total), `packed ${size(packed)}`]];
}

/** A module is a function that the bundler runs when the module is first used. */
async function runFirst(open) {
  // The order matters: the listener stands before the debugger is enabled, which reports scripts
  // already parsed, and counting begins before the reload, so that the new page's first calls are
  // in it.
  const { page, close } = await open();
  const devtools = await page.context().newCDPSession(page);
  const sources = new Map();
  devtools.on('Debugger.scriptParsed', ({ scriptId }) => {
    // Asked for at once but awaited only later. A script that is gone by then gives null, and
    // counts as an empty source below.
    sources.set(scriptId, devtools.send('Debugger.getScriptSource', { scriptId }).catch(() => null));
  });
  await devtools.send('Debugger.enable');
  await devtools.send('Profiler.enable');
  await devtools.send('Profiler.startPreciseCoverage', { callCount: true, detailed: false });
  await page.reload();
  await page.getByRole('textbox', { name: 'Message' }).waitFor();
  const { result } = await devtools.send('Profiler.takePreciseCoverage');

  const modules = { run: 0, bytes: 0 };
  for (const { scriptId, functions } of result) {
    const source = (await sources.get(scriptId))?.scriptSource ?? '';
    for (const { ranges } of functions) {
      const [{ startOffset, endOffset, count }] = ranges;
      // In `__d(function…` the offset points at `function`, so the four characters before it mark
      // a module. Functions nested in one have other text there, and their bytes are not added
      // twice.
      if (count === 0 || source.slice(startOffset - 4, startOffset) !== '__d(') continue;
      modules.run += 1;
      // The whole length of the module's function, with inner functions that have not run.
      modules.bytes += endOffset - startOffset;
    }
  }
  await close();
  return [['run of it before the message box stands', size(modules.bytes), `${modules.run} modules`]];
}

/** Of somebody who is signed in. */
async function startTime(open) {
  const { page, close } = await open();
  const times = [];
  for (let start = 0; start < 7; start++) {
    const began = performance.now();
    // Waits until the new page has replaced the old one, whose message box would otherwise end the
    // measurement too early.
    await page.reload({ waitUntil: 'commit' });
    await page.getByRole('textbox', { name: 'Message' }).waitFor();
    times.push(performance.now() - began);
  }
  await close();
  return [['from opening the page until the message box stands', ms(middle(times))]];
}

/** Compiled already, as the phones' stores deliver it. */
function loadedByPhones() {
  const exported = path.join(root, phoneExport.folder);
  // Has to come before metadata.json is read, as that names the bundle of each platform.
  if (!isNewerThanSources(exported)) makeExport(phoneExport);
  const { fileMetadata } = JSON.parse(fs.readFileSync(path.join(exported, 'metadata.json'), 'utf8'));
  return Object.entries({ ios: 'iPhone', android: 'Android' }).map(([platform, name]) => [
    `bytecode that the app brings along (${name})`,
    size(fs.statSync(path.join(exported, fileMetadata[platform].bundle)).size),
    '',
    'Hermes',
  ]);
}

/**
 * False without an export, or when a source is as new as metadata.json or newer. The recursive
 * listing holds folders too, whose times change when a file in them is added or removed.
 */
function isNewerThanSources(exported) {
  const file = path.join(exported, 'metadata.json');
  if (!fs.existsSync(file)) return false;
  const made = fs.statSync(file).mtimeMs;
  const sources = fs.readdirSync(path.join(root, 'src'), { recursive: true }).map((name) => path.join(root, 'src', name));
  return [...sources, path.join(root, 'package-lock.json')].every((source) => fs.statSync(source).mtimeMs < made);
}
