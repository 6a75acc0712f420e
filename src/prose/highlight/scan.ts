/*
 * Walks through a code once, from left to right, and cuts it into runs by tone. The character at
 * each position picks a short list of rules from a table, the first rule that matches decides the
 * token, and the walk goes on at its end. Tables are built once per grammar, and tag edges switch
 * between two of them.
 */
import type { Grammar } from './grammars';
import { rulesOf, type Rule } from './rules';
import { Runs, type Run } from './runs';

/** The rules to try at each character: one list for each of ASCII, and the last for all others. */
type Table = readonly (readonly Rule[])[];

const OTHERS = 128;

const tableOf = (rules: Rule[]): Table =>
  Array.from({ length: OTHERS + 1 }, (_, code) => {
    // One letter stands for all characters from 128 up, so `first` must treat them alike.
    const character = code === OTHERS ? 'é' : String.fromCharCode(code);
    return rules.filter((rule) => rule.first.test(character));
  });

interface Tables {
  outside: Table;
  inTag: Table;
}

const tables = new WeakMap<Grammar, Tables>();

function tablesFor(grammar: Grammar): Tables {
  let made = tables.get(grammar);
  if (!made) {
    const { outside, inTag } = rulesOf(grammar);
    made = { outside: tableOf(outside), inTag: tableOf(inTag) };
    tables.set(grammar, made);
  }
  return made;
}

export function scan(code: string, grammar: Grammar): Run[] {
  const runs = new Runs();
  const { outside, inTag } = tablesFor(grammar);
  let table = outside;
  let plain = 0;
  let at = 0;
  while (at < code.length) {
    const rules = table[Math.min(code.charCodeAt(at), OTHERS)]!;
    // The sticky patterns are shared between scans, so `lastIndex` is set before each test.
    const rule = rules.find(({ pattern }) => {
      pattern.lastIndex = at;
      return pattern.test(code);
    });
    if (!rule) {
      at++;
      continue;
    }
    const end = rule.pattern.lastIndex;
    const tone = typeof rule.tone === 'function' ? rule.tone(code, at, end) : rule.tone;
    // A match without a tone, such as an ordinary name, leaves `plain` where it was and joins the
    // next uncoloured piece.
    if (tone) {
      runs.add(code.slice(plain, at));
      runs.add(code.slice(at, end), tone);
      plain = end;
    }
    if (rule.inTag !== undefined) table = rule.inTag ? inTag : outside;
    at = end;
  }
  runs.add(code.slice(plain));
  return runs.list;
}
