import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

import ts from 'typescript';
import { expect, it } from 'vitest';

const SRC = join(import.meta.dirname, '..');
/** What strangers write is read here. */
const FOLDERS = ['readers', 'prose', 'pulls'];
/** Time that grows with the square of this is a second or more; otherwise it is none to speak of. */
const LENGTH = 50_000;
const MOST_MS = 250;
const RUNS = ['  \n', '[$-', '<a ', '<title ', '="', '](', '![', '![a', '[a](', '<!--', '&#', '{\\*', '*a_', '$a', '://', 'a@', 'a.', '\n|', '\n-', ...' \n\r\t\0aA0.,;:!?\'"`~*_-+=#&%$@|/\\<>()[]{}^\u00a0é漢'];

function expressionsIn(file: string): RegExp[] {
  const found: RegExp[] = [];
  const visit = (node: ts.Node): void => {
    if (ts.isRegularExpressionLiteral(node)) {
      const end = node.text.lastIndexOf('/');
      found.push(new RegExp(node.text.slice(1, end), node.text.slice(end + 1)));
    }
    ts.forEachChild(node, visit);
  };
  visit(ts.createSourceFile(file, readFileSync(file, 'utf8'), ts.ScriptTarget.Latest));
  return found;
}

/** By the processor's time, as the machine may be busy elsewhere. Other threads of the process may be at work now and then. */
function isSlow(expression: RegExp, text: string, tries = 3): boolean {
  const began = process.cpuUsage();
  text.replace(expression, '');
  return process.cpuUsage(began).user > MOST_MS * 1000 && (tries === 1 || isSlow(expression, text, tries - 1));
}

const files = FOLDERS.flatMap((folder) =>
  readdirSync(join(SRC, folder), { recursive: true, encoding: 'utf8' })
    .filter((name) => /(?<!\.test)\.tsx?$/.test(name))
    .map((name) => join(folder, name)),
);

/** A file of a few bytes unpacks into a run of one sign that would hold up the app for minutes. */
it('looks through a long run of signs in no time, with every expression', () => {
  const slow = files.flatMap((file) =>
    expressionsIn(join(SRC, file)).flatMap((expression) => {
      const run = RUNS.find((signs) => isSlow(expression, `${signs.repeat(LENGTH / signs.length)}\u0001`));
      return run === undefined ? [] : [`${file}: ${String(expression)} on ${JSON.stringify(run)}`];
    }),
  );
  expect(slow).toEqual([]);
});
