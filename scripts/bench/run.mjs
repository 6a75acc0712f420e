// `npm run bench` times the app's hot paths beside other packages and prints one table. A word after it, as in
// `npm run bench -- lexing`, runs only the benches whose file names hold that word.
//
// To add one, write NAME.bench.ts here. It exports `title`, and `run`, which gives the milliseconds of each contender,
// Korvu first: either a number, or one for each thing that is measured.
import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';

import { needNode, needPackages, root } from '../lib/need.mjs';

needNode();
needPackages();

// Phones compile no machine code for scripts.
const ENGINES = [
  ['node', []],
  ['node --jitless', ['--jitless']],
];

const here = import.meta.dirname;
const wanted = process.argv[2] ?? '';
const benches = fs.readdirSync(here).filter((file) => file.endsWith('.bench.ts') && file.includes(wanted));

const measure = (file, flags) => {
  const script = `import(${JSON.stringify(path.join(here, file))}).then(async ({ title, run }) =>
    console.log(JSON.stringify({ title, times: await run() })))`;
  const { status, stdout, stderr } = spawnSync(process.execPath, [...flags, '--import', 'tsx', '-e', script], {
    cwd: root,
    encoding: 'utf8',
  });
  if (status !== 0) throw new Error(`${file} failed.\n${stderr}`);
  return JSON.parse(stdout.trim().split('\n').at(-1));
};

const inWords = (ms) => (ms >= 100 ? `${Math.round(ms).toLocaleString('en-US')} ms` : `${ms.toPrecision(2)} ms`);

const rows = [['measured', 'run by', 'Korvu', 'others']];
for (const file of benches) {
  const runs = ENGINES.map(([engine, flags]) => ({ engine, ...measure(file, flags) }));
  const parts = Object.values(runs[0].times).map((time) => (typeof time === 'number' ? [''] : Object.keys(time)))[0];
  for (const part of parts) {
    for (const { engine, title, times } of runs) {
      const [[, own], ...others] = Object.entries(times).map(([name, time]) => [name, part ? time[part] : time]);
      const beside = others.map(([name, time]) => `${name} ${inWords(time)} (×${(time / own).toPrecision(2)})`);
      rows.push([part ? `${title}: ${part}` : title, engine, inWords(own), beside.join(', ')]);
    }
  }
}

const widths = rows[0].map((_, column) => Math.max(...rows.map((row) => row[column].length)));
for (const row of rows) console.log(row.map((cell, column) => cell.padEnd(widths[column])).join('   ').trimEnd());
