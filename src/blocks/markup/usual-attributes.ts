import { byWord } from '@/foundation/by-word';

import type { Attributes } from '../ui-node';

/** Replies write one value in many ways. All of them are read as the one that this gives. */

/** Scripts put a value in braces. */
const LITERAL = /^\s*\{\s*(?:(-?\d+(?:\.\d+)?|true|false|null)|"([^"]*)"|'([^']*)')\s*\}\s*$/;
/** Words with values in them. */
const TEMPLATE = /^\s*\{\s*`([^`]*)`\s*\}\s*$/;
/** What they hold is a value. Elsewhere a number in braces is one to be written out in the device's language. */
const HOLDERS: ReadonlySet<string> = new Set(['slider', 'input', 'choice', 'toggle', 'tabs', 'details', 'var', 'check', 'quiz']);

/** `["a", "b"]`, also in braces. */
const LIST = /^\s*\{?\s*\[((?:"(?:[^"\\]|\\.)*"|'(?:[^'\\]|\\.)*'|[^[\]{}"'])*)\]\s*\}?\s*$/;
const ITEMS = /"((?:[^"\\]|\\.)*)"|'((?:[^'\\]|\\.)*)'|[^\s,][^,]*/g;
const LISTS: ReadonlySet<string> = new Set(['options', 'items', 'labels', 'categories', 'x', 'values', 'data', 'headers', 'columns']);

/** Each ends with a bar, as a single one may hold commas. */
export const listed = (items: readonly string[]) => items.map((item) => `${item}|`).join('');

function usualValue(tag: string, name: string, value: string): string {
  const [, items] = LISTS.has(name) ? (LIST.exec(value) ?? []) : [];
  if (items !== undefined) return listed(Array.from(items.matchAll(ITEMS), ([bare, one, other]) => (one ?? other ?? bare).replace(/\\(.)/g, '$1').trim()));
  const [, template] = TEMPLATE.exec(value) ?? [];
  if (template !== undefined) return template.replaceAll('${', '{');
  const [, plain, one, other] = LITERAL.exec(value) ?? [];
  return plain && !HOLDERS.has(tag) && !/^[tf]/.test(plain) ? value : (plain ?? one ?? other ?? value);
}

/** A list of lists or of objects, as scripts write it. */
export function rowsIn(value: string | undefined): readonly unknown[] | undefined {
  if (!value || !/^\s*\{?\s*\[\s*[[{]/.test(value)) return undefined;
  const json = value
    .replace(/^\s*\{\s*(?=\[)|(?<=\])\s*\}\s*$/g, '')
    .replace(/"(?:[^"\\]|\\.)*"|'((?:[^'\\]|\\.)*)'|,(?=\s*[\]}])|([a-z_]\w*)(?=\s*:)/gi, (found, quoted?: string, key?: string) =>
      found === ',' ? '' : (quoted ?? key) === undefined ? found : JSON.stringify(quoted ?? key),
    );
  try {
    return JSON.parse(json) as unknown[];
  } catch {
    return undefined;
  }
}

const words = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : undefined);

/** The values of objects, by the first of these names that they have, or by the first that passes. */
const column = (rows: readonly unknown[], names: readonly string[], passes: (value: unknown) => boolean = () => false) =>
  rows.map((row) => {
    const fields = Object.entries(row as object);
    return words((names.map((name) => fields.find(([key]) => key === name)).find(Boolean) ?? fields.find(([, value]) => passes(value)))?.[1]) ?? '';
  });

/** Options and points of a chart that are written as objects. */
function withoutObjects(tag: string, attrs: Map<string, string>) {
  const name = tag === 'chart' ? 'data' : 'options';
  const rows = rowsIn(attrs.get(name));
  if (!rows?.every((row) => typeof row === 'object' && row !== null && !Array.isArray(row))) return;
  const labels = column(rows, ['label', 'text', 'name', 'title'], (value) => typeof value === 'string');
  const values = column(rows, ['value', 'id'], (value) => typeof value === 'number');
  const right = rows.findIndex((row) => ['correct', 'isCorrect', 'answer'].some((mark) => (row as Record<string, unknown>)[mark] === true));
  if (tag === 'quiz' && right >= 0) attrs.set('answer', String(right + 1));
  attrs.set('labels', listed(labels));
  attrs.set(name, listed(tag === 'quiz' || values.some((value) => !value) ? labels : values));
}

/** Other names of attributes. */
const NAMES = byWord([
  ['defaultvalue default-value initialvalue initial-value initial', 'value'],
  ['defaultchecked default-checked', 'checked'],
  ['when visible v-if show-if showif', 'if'],
  ['correctanswer correct-answer correct_answer correctoption solution', 'answer'],
]);
/** What expressions read by name. */
const NAMED: ReadonlySet<string> = new Set(['slider', 'input', 'choice', 'toggle', 'var']);
/** These count from nought. */
const INDEXES = ['correctindex', 'correct-index', 'correct_index', 'answerindex', 'answer-index'];

const HANDLERS = ['onclick', 'onpress', 'on-click'];
/** `() => setCount(count + 1)` and `count = count + 1`. */
const SETTER = /^\s*\{?\s*(?:\(\w*\)\s*=>\s*)?\{?\s*set([A-Z])(\w*)\(([^]+)\)\s*;?\s*\}?\s*\}?\s*$/;
const STATEMENT = /^\s*\{?\s*(?:\(\w*\)\s*=>\s*)?\{?\s*([a-z_]\w*\s*(?:[-+*/]?=(?!=|>)[^{}]+|\+\+|--))\}?\s*\}?\s*$/i;

function usualNames(tag: string, attrs: Map<string, string>) {
  for (const [name, value] of [...attrs]) {
    const usual = NAMES.get(name);
    if (usual && !attrs.has(usual)) attrs.set(usual, value);
    if (INDEXES.includes(name) && !attrs.has('answer')) attrs.set('answer', String(Number.parseInt(value, 10) + 1));
    if (!HANDLERS.includes(name) || attrs.has('set')) continue;
    const [, first, rest, given] = SETTER.exec(value) ?? [];
    const statement = first ? `${first.toLowerCase()}${rest} = ${given}` : STATEMENT.exec(value)?.[1];
    if (statement) attrs.set('set', statement);
  }
  const [, stars, most] = (tag === 'rating' && /^\s*([\d.]+)\s*\/\s*(\d+)\s*$/.exec(attrs.get('value') ?? attrs.get('score') ?? '')) || [];
  if (stars !== undefined) attrs.set('value', stars).set('max', most!);
  else if (tag === 'rating' && attrs.has('score') && !attrs.has('value')) attrs.set('value', attrs.get('score')!);
  if (NAMED.has(tag) && !attrs.has('name') && attrs.has('id')) attrs.set('name', attrs.get('id')!);
}

export function usualAttributes(tag: string, written: Attributes): Attributes {
  const attrs = new Map(written);
  withoutObjects(tag, attrs);
  for (const [name, value] of attrs) if (/^\s*[{[]/.test(value)) attrs.set(name, usualValue(tag, name, value));
  usualNames(tag, attrs);
  return attrs;
}
