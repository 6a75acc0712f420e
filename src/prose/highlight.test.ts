/*
 * Checks the highlighter that cuts code into runs of text, each with a tone or none. Examples by
 * language are compared in the bracketed form of `drawn`, followed by the limits on length, the
 * cache and a property test over random code. Most calls pass `false` as the third argument, which
 * keeps their runs out of the cache.
 */
import * as fc from 'fast-check';
import { readFileSync } from 'node:fs';
import { expect, it, test } from 'vitest';

import { cachedRuns, codeRuns, highlightable } from './highlight';

/** Runs as one line, with the toned ones in brackets. */
const drawn = (code: string, language: string) =>
  codeRuns(code, language, false)
    ?.map(({ text, tone }) => (tone ? `[${tone} ${text}]` : text))
    .join('');

// Unfinished code has its own rules: an open string in double quotes stops at the end of its line,
// while an open comment runs to the end of the code. A language may come in capitals and with more
// words behind it, as in `TS {1,3}`.
test.each([
  ['ts', 'export default x.default;', '[keyword export] [keyword default] x.default;'],
  ['ts', 'f(...await g, this)', '[variable f](...[keyword await] g, [number this])'],
  ['ts', 'new Map<K, Users>()', '[keyword new] [type Map]<K, [type Users]>()'],
  ['ts', '`a\n${b}` + "open\nlet', '[string `a\n${b}`] + [string "open]\n[keyword let]'],
  ['ts', `'it\\'s' /* open`, `[string 'it\\'s'] [comment /* open]`],
  ['ts', '0xFf 1_000.5e-3px x1 2.toFixed', '[number 0xFf] [number 1_000.5e-3px] x1 [number 2].toFixed'],
  ['ts', 'größe(é)', '[variable größe](é)'],
  ['TS {1,3}', '// all', '[comment // all]'],
  [
    'py',
    '@cached\ndef f(): # x\n  """a\n"b" """',
    '[keyword @cached]\n[keyword def] [variable f](): [comment # x]\n  [string """a\n"b" """]',
  ],
  ['bash', 'echo $HOME a#b # c', '[keyword echo] [variable $HOME] a#b [comment # c]'],
  ['sh', 'git log | less ${x} $1', '[type git] log | [type less] [variable ${x}] [variable $1]'],
  ['json', '{"a" : "b", "c": null}', '{[type "a"] : [string "b"], [type "c"]: [number null]}'],
  ['yaml', '- name: on\n  a b: c', '- [type name]: [number on]\n  a b: c'],
  ['rust', `fn f<'a>() { '\\n' }`, `[keyword fn] f<'a>() { [string '\\n'] }`],
  ['sql', 'SELECT TRUE, true -- x', '[keyword SELECT] TRUE, [number true] [comment -- x]'],
  ['css', '@media { a: 1.5em }', '[keyword @media] { a: [number 1.5em] }'],
  ['html', '<a href="x">if 1</a><!-- b', '[keyword <a] [type href]=[string "x"]>if 1[keyword </a]>[comment <!-- b]'],
])('%s: %s', (language, code, expected) => {
  expect(drawn(code, language)).toBe(expected);
});

// `constructor` and `__proto__` are names that plain objects inherit, so a careless lookup by key
// would find something for them.
it('knows no language by the name of something else', () => {
  for (const language of [undefined, '', 'text', 'diff', 'constructor', '__proto__'])
    expect(codeRuns('if', language)).toBeNull();
});

it('leaves long code alone', () => {
  const lines = (count: number) => Array(count).fill('x').join('\n');
  expect(highlightable(lines(400), 'ts')).toBe(true);
  expect(highlightable(lines(401), 'ts')).toBe(false);
  expect(highlightable(`${'x'.repeat(2000)}\n${'y'.repeat(2001)}`, 'ts')).toBe(false);
  // Six lines of 1999 characters and a break make 12000, the most that is allowed; the `z` makes
  // it 12001. The limits on lines are 400 of them, with 2000 characters in each.
  expect(highlightable(`${'x'.repeat(1999)}\n`.repeat(6), 'ts')).toBe(true);
  expect(highlightable(`${'x'.repeat(1999)}\n`.repeat(6) + 'z', 'ts')).toBe(false);
});

it('keeps the runs of the last 40 codes that were asked for', () => {
  const first = codeRuns('0', 'ts');
  for (let i = 1; i < 40; i++) codeRuns(String(i), 'ts');
  // Asking again makes `0` the newest of the 40, so the next code pushes out `1` instead. `toBe`
  // shows that the same runs come back, not equal ones made anew.
  expect(codeRuns('0', 'ts')).toBe(first);
  codeRuns('40', 'ts');
  codeRuns('unsettled', 'ts', false);
  expect(cachedRuns('0', 'ts')).toBe(first);
  expect(cachedRuns('1', 'ts')).toBeNull();
  expect(cachedRuns('unsettled', 'ts')).toBeNull();
});

const LANGUAGES = ['ts', 'py', 'sh', 'json', 'yaml', 'css', 'html', 'c', 'rust', 'go', 'swift', 'sql'];

it('gives every code back whole, in runs that differ from their neighbours', () => {
  const source = readFileSync('node_modules/marked/lib/marked.d.ts', 'utf8');
  // The cuts fall anywhere, so strings and comments often begin or end halfway, and every language
  // is also fed code that is not its own.
  const snippet = fc
    .tuple(fc.nat(source.length), fc.nat(300))
    .map(([start, length]) => source.slice(start, start + length));
  // Mostly characters that open, close or escape something, to reach odd combinations that real
  // code seldom has.
  const marks = fc.string({ unit: fc.constantFrom(...`'"\`/*#<>!-@$\\{}:.0xe a\nBé`), maxLength: 60 });
  fc.assert(
    fc.property(fc.constantFrom(...LANGUAGES), fc.oneof(snippet, marks), (language, code) => {
      // Null becomes an empty list, which fails the next check for any code that is not empty.
      const runs = codeRuns(code, language, false) ?? [];
      expect(runs.map((run) => run.text).join('')).toBe(code);
      // Collects the runs that break the rule, empty ones or those with the tone of the run
      // before, so that a failure shows them.
      expect(runs.filter((run, i) => !run.text || (i > 0 && run.tone === runs[i - 1]?.tone))).toEqual([]);
    }),
    { numRuns: 1000 },
  );
});
