// `npm run bench` times the app's hot paths beside other packages and prints one table. A word after it, as in
// `npm run bench -- lexing`, runs only the benches whose file names hold that word.
//
// To add one, write NAME.bench.ts here. It exports `cases`: by what is timed, a function that gives the time of each
// contender, Korvu first, as timing.ts measures them, or a promise of it. What only the running app can tell is measured
// by NAME.app.mjs, which exports `bench`: given what opens the app (in-app.mjs), it gives rows of the table.
import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';

import { giveUp, needNode, needPackages, root } from '../lib/need.mjs';

needNode();
needPackages();

// Phones compile no machine code for scripts.
const ENGINES = { node: [], 'node --jitless': ['--jitless'] };

const wanted = process.argv[2] ?? '';
const filesLike = (ending) =>
  fs.readdirSync(import.meta.dirname).filter((file) => file.endsWith(ending) && file.includes(wanted));
const files = filesLike('.bench.ts');

function timesIn(file, flags) {
  const script = `const { cases } = require(${JSON.stringify(path.join(import.meta.dirname, file))});
    void (async () => {
      const times = [];
      for (const [name, run] of Object.entries(cases)) times.push([name, await run()]);
      console.log(JSON.stringify(times));
    })();`;
  const args = [...flags, '--require', path.join(import.meta.dirname, 'without-phone.cjs'), '--import', 'tsx', '-e', script];
  const { status, stdout, stderr } = spawnSync(process.execPath, args, { cwd: root, encoding: 'utf8' });
  if (status !== 0) giveUp(`${file} failed.\n${stderr}`);
  return JSON.parse(stdout.trim().split('\n').at(-1));
}

const short = (number) => (number < 100 ? String(+number.toPrecision(2)) : Math.round(number).toLocaleString('en-US'));
const inWords = ({ total, median, worst, held }) =>
  `${short(total)} ms${worst ? `, a step ${short(median)} ms, at worst ${short(worst)} ms` : ''}${held ? `, held up ${short(held)} ms at most` : ''}`;

const rows = [['timed', 'run by', 'Korvu', 'others']];
for (const file of files) {
  const [first, ...others] = Object.entries(ENGINES).map(([engine, flags]) => ({
    engine,
    times: timesIn(file, flags),
  }));
  first.times.forEach(([name], index) => {
    for (const { engine, times } of [first, ...others]) {
      const [[, own], ...beside] = Object.entries(times[index][1]);
      const compared = beside.map(([who, time]) => `${who} ${short(time.total / own.total)} × (${inWords(time)})`);
      rows.push([name, engine, inWords(own), compared.join('; ')]);
    }
  });
}

const inApp = await Promise.all(filesLike('.app.mjs').map((file) => import(`./${file}`)));
if (inApp.length > 0) {
  const { runInApp } = await import('./in-app.mjs');
  rows.push(...(await runInApp(inApp.map(({ bench }) => bench))));
}

const widths = rows[0].map((_, column) => Math.max(...rows.map((row) => row[column].length)));
for (const row of rows) {
  const line = row.map((cell, column) => cell.padEnd(widths[column])).join('   ');
  console.log(line.trimEnd());
}
