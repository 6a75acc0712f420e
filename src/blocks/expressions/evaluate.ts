/*
 * Computes parsed expressions against a scope of named values, and builds conditions and
 * assignments on that. Text passes through `bare` and `parse` into a tree, which `walk` reduces
 * recursively, handing binary operators to `join` and calls to `FUNCTIONS`. Undefined travels
 * along as the sign that there is no value. A formatted number travels as a pair of text and
 * number, so that later steps still compute with the number, and `plainValue` reduces it to its
 * text where words are wanted or a value leaves.
 */
import { clamp } from '@/foundation/clamp';
import { formatNumber } from '@/foundation/format-number';

import type { BlockScope } from '../scope';
import { formatValue, isTruthy, toNumber, type UiValue } from '../ui-values';

import { parse, type Expression } from './syntax';

/** A number written out in the device's language. The rest of an expression goes on computing with the number. */
interface Written {
  text: string;
  number: number;
}

export type Result = UiValue | Written;

/**
 * Null has to be ruled out first: its typeof is 'object' too, and `in` would throw on it.
 */
export const isWritten = (result: Result): result is Written =>
  typeof result === 'object' && result !== null && 'number' in result;

export const plainValue = (result: Result): UiValue => (isWritten(result) ? result.text : result);

export const numberOf = (result: Result): number | undefined =>
  isWritten(result) ? result.number : toNumber(result);

const wordsOf = (result: Result): string => formatValue(plainValue(result));

/**
 * Division by zero, overflow and NaN all become undefined, so 1 / 0 counts as having no value
 * instead of showing as Infinity.
 */
const finite = (value: number) => (Number.isFinite(value) ? value : undefined);

/**
 * The order of the checks decides. A missing value equals nothing, not even another missing one,
 * so `gone == gone` is false and, as `!=` negates this, `gone != gone` is true.
 */
function same(one: Result, other: Result): boolean {
  if (one === undefined || other === undefined) return false;
  if (one === null || other === null) return one === other;
  if (typeof one === 'boolean' || typeof other === 'boolean')
    return isTruthy(plainValue(one)) === isTruthy(plainValue(other));
  const number = numberOf(one);
  const against = numberOf(other);
  // Numbers win where both sides can be read as such: a price of "$1,200.50" equals 1200.5.
  // Otherwise the formatted words must match exactly.
  return number !== undefined && against !== undefined ? number === against : wordsOf(one) === wordsOf(other);
}

type Compare = <Side extends number | string>(left: Side, right: Side) => boolean;

const COMPARISONS = new Map<string, Compare>([
  ['<', (left, right) => left < right],
  ['<=', (left, right) => left <= right],
  ['>', (left, right) => left > right],
  ['>=', (left, right) => left >= right],
]);

/**
 * Compares as numbers if both sides have one, so "10" > 9 holds, and else as words in the order of
 * their UTF-16 units. A missing side makes each comparison false.
 */
function compared(compare: Compare, left: Result, right: Result): boolean {
  const [one, other] = [numberOf(left), numberOf(right)];
  if (one !== undefined && other !== undefined) return compare(one, other);
  return left !== undefined && right !== undefined && compare(wordsOf(left), wordsOf(right));
}

const ARITHMETIC = new Map<string, (left: number, right: number) => number>([
  ['+', (left, right) => left + right],
  ['-', (left, right) => left - right],
  ['*', (left, right) => left * right],
  ['/', (left, right) => left / right],
  ['%', (left, right) => left % right],
  ['^', (left, right) => left ** right],
]);

function computed(op: string, left: Result, right: Result): UiValue {
  const [one, other] = [numberOf(left), numberOf(right)];
  // The lookup can't miss: `join` has already dealt with the logical operators, equality and the
  // comparisons, which leaves the six of this map.
  if (one !== undefined && other !== undefined) return finite(ARITHMETIC.get(op)!(one, other));
  // Only "+" can join words. "a" + 1234 gives "a1,234" in English, as the number is formatted on
  // the way, while true + null has no text on either side and gives undefined.
  if (op !== '+' || left === undefined || right === undefined) return undefined;
  const isText = [left, right].some((side) => typeof plainValue(side) === 'string');
  return isText ? wordsOf(left) + wordsOf(right) : undefined;
}

/** A number of decimals, which need not be whole. */
const decimals = (given: Result) => clamp(numberOf(given) ?? 0, 0, 10);

/**
 * Shifts the decimals wanted to the left of the point, rounds and shifts back: for 1234.5678 and 2
 * digits, 123456.78 becomes 123457 and then 1234.57. Without digits the factor is 1.
 */
const rounding =
  (round: (value: number) => number) =>
  ([x, digits]: Result[]): UiValue => {
    const number = numberOf(x);
    const factor = 10 ** decimals(digits);
    return number === undefined ? undefined : finite(round(number * factor) / factor);
  };

/**
 * One argument without a number spoils the whole result. No arguments at all must be caught too,
 * since Math.min() would give Infinity.
 */
const ofAll = (pick: (...numbers: number[]) => number) => (args: Result[]) => {
  const numbers = args.map(numberOf);
  return numbers.length > 0 && numbers.every((number) => number !== undefined) ? pick(...numbers) : undefined;
};

const ofOne =
  (compute: (number: number) => number) =>
  ([x]: Result[]) => {
    const number = numberOf(x);
    return number === undefined ? undefined : finite(compute(number));
  };

/**
 * Only the text is rounded. The number stays exact, so computing on with number(1234.567, 1) uses
 * 1234.567.
 */
function number([x, given]: Result[]): Result {
  const value = numberOf(x);
  if (value === undefined) return undefined;
  const digits = Math.floor(decimals(given));
  return {
    text: formatNumber(value, { minimumFractionDigits: digits, maximumFractionDigits: digits }),
    number: value,
  };
}

function money([x, given]: Result[]): Result {
  const value = numberOf(x);
  if (value === undefined) return undefined;
  const code = plainValue(given);
  const currency = typeof code === 'string' && code ? code : 'USD';
  // Whole amounts show no decimals and others show two: 999 stays short, 1234.5 ends in two
  // digits.
  const digits = Number.isInteger(value) ? 0 : 2;
  const style = { style: 'currency', currency: currency.toUpperCase() } as const;
  try {
    const text = formatNumber(value, { ...style, minimumFractionDigits: digits, maximumFractionDigits: digits });
    return { text, number: value };
  } catch {
    // Intl throws a RangeError for a currency code that isn't three letters. The amount is then
    // followed by the code as it was given.
    return { text: `${formatValue(value)} ${currency}`, number: value };
  }
}

/**
 * Text is counted in UTF-16 units, so "a😀" has length 3. Numbers and other values have no length.
 */
function len([x]: Result[]): UiValue {
  const value = plainValue(x);
  return typeof value === 'string' || Array.isArray(value) ? value.length : undefined;
}

function contains([within, sought]: Result[]): boolean {
  const wanted = plainValue(sought);
  const held = plainValue(within);
  // Without this check, String() would turn a missing value into the word "undefined" or "null",
  // which a text might really hold.
  if (wanted === undefined || wanted === null) return false;
  return (typeof held === 'string' || Array.isArray(held)) && held.includes(String(wanted));
}

/** What is paid each time to pay a loan back in `times` payments. */
function payment(args: Result[]): UiValue {
  const [rate, times, principal] = args.map(numberOf);
  if (rate === undefined || times === undefined || principal === undefined || times <= 0) return undefined;
  // A rate of zero would divide 0 by 0 in the annuity formula, so the principal is split evenly:
  // 100 in 4 payments is 25.
  return finite(rate === 0 ? principal / times : (principal * rate) / (1 - (1 + rate) ** -times));
}

/**
 * Keys are in lower case because the parser lowers the names of functions. A Map also keeps
 * inherited names such as "constructor" from being found. Arguments arrive computed, so `if` gets
 * both branches worked out, unlike the "? :" choice.
 */
const FUNCTIONS: ReadonlyMap<string, (args: Result[]) => Result> = new Map<string, (args: Result[]) => Result>([
  ['round', rounding(Math.round)],
  ['floor', rounding(Math.floor)],
  ['ceil', rounding(Math.ceil)],
  ['abs', ofOne(Math.abs)],
  ['sqrt', ofOne(Math.sqrt)],
  ['pow', (args) => (args.length < 2 ? undefined : ofAll((x, y) => x ** y)(args.slice(0, 2)))],
  ['min', ofAll(Math.min)],
  ['max', ofAll(Math.max)],
  ['money', money],
  ['number', number],
  ['len', len],
  ['contains', contains],
  ['if', ([test, yes, no]) => (isTruthy(plainValue(test)) ? yes : no)],
  ['pmt', payment],
]);

/** A scope whose numbers may already be written out. */
type Results = ReadonlyMap<string, Result>;

/**
 * Recursion stays shallow because the parser refuses trees deeper than its limit. Unknown names
 * and functions give undefined.
 */
export function walk(node: Expression, scope: Results): Result {
  switch (node.kind) {
    case 'value':
      return node.value;
    case 'name':
      return scope.get(node.name);
    case 'unary': {
      const operand = walk(node.operand, scope);
      if (node.op === '!') return !isTruthy(plainValue(operand));
      const value = numberOf(operand);
      return value === undefined ? undefined : -value;
    }
    case 'choice':
      return walk(isTruthy(plainValue(walk(node.test, scope))) ? node.yes : node.no, scope);
    case 'call':
      return FUNCTIONS.get(node.name)?.(node.args.map((arg) => walk(arg, scope)));
    case 'binary':
      return join(node, walk(node.left, scope), scope);
  }
}

/**
 * The logical operators give back one of their operands, not a boolean, and compute the right one
 * only when the left doesn't settle it: `0 or x` is the value of x.
 */
function join({ op, right }: Extract<Expression, { kind: 'binary' }>, left: Result, scope: Results): Result {
  if (op === '&&') return isTruthy(plainValue(left)) ? walk(right, scope) : left;
  if (op === '||') return isTruthy(plainValue(left)) ? left : walk(right, scope);
  const other = walk(right, scope);
  if (op === '==') return same(left, other);
  if (op === '!=') return !same(left, other);
  const compare = COMPARISONS.get(op);
  return compare ? compared(compare, left, other) : computed(op, left, other);
}

/** The expression may stand in its braces. */
function bare(text: string): string {
  const inner = text.trim();
  return inner.startsWith('{') && inner.endsWith('}') ? inner.slice(1, -1) : inner;
}

/** Undefined for what can't be read or computed. */
export function evaluate(text: string, scope: BlockScope): UiValue {
  const parsed = parse(bare(text));
  return parsed ? plainValue(walk(parsed.tree, scope)) : undefined;
}

/** A condition that can't be read passes. */
export function passes(condition: string | undefined, scope: BlockScope): boolean {
  const parsed = condition?.trim() ? parse(bare(condition)) : null;
  // Unreadable and unknown differ: "(" passes, but "gone" can be read, has no value and so fails.
  return !parsed || isTruthy(plainValue(walk(parsed.tree, scope)));
}

/** The names that a condition reads. */
export const conditionNames = (condition: string | undefined): string[] => [
  ...((condition?.trim() ? parse(bare(condition)) : null)?.names ?? []),
];

/**
 * The lookahead keeps a comparison such as "a == 1" from being taken for an assignment.
 */
const STATEMENT = /^\s*([a-z_]\w*)\s*=(?!=)([^]+)$/i;
/**
 * The backreference asks for the same sign twice, so "n++" matches and "n+-" doesn't.
 */
const STEP = /^\s*([a-z_]\w*)\s*(?:([-+])\2|([-+*/])=([^]+))\s*$/i;

/** "n += 2" and "n++" say the same as "n = n + 2". */
const written = (statement: string) => {
  const [, name, step, op = step, amount = '1'] = STEP.exec(statement) ?? [];
  // The parentheses keep the amount together: "n *= 2 + 1" becomes "n = n * (2 + 1)" and not "n =
  // n * 2 + 1".
  return name === undefined ? statement : `${name} = ${name} ${op} (${amount})`;
};

/** What statements such as "a = 1; b = a + 1" change. Later ones see what the earlier ones did. */
export function assignments(statements: string, scope: BlockScope): ReadonlyMap<string, UiValue> {
  const changes = new Map<string, UiValue>();
  // A copy, so that statements see each other's results while the caller's scope stays as it was.
  const values = new Map<string, Result>(scope);
  for (const statement of statements.split(';')) {
    const [, name, expression] = STATEMENT.exec(written(statement)) ?? [];
    const parsed = expression ? parse(bare(expression)) : null;
    const value = parsed ? walk(parsed.tree, values) : undefined;
    // A statement without a value is skipped and changes nothing. Null is a value and is assigned.
    if (name === undefined || value === undefined) continue;
    changes.set(name, plainValue(value));
    // Later statements get the unreduced result: after "t = money(p * 12)", "t / 12" computes with
    // the number and not with the formatted text.
    values.set(name, value);
  }
  return changes;
}

/** Each name that statements change, with the names that its new value is computed from. */
export const assignmentNames = (statements: string): { name: string; from: ReadonlySet<string> }[] =>
  statements.split(';').flatMap((statement) => {
    // Reads statements the way `assignments` does, but without computing them, so a name is listed
    // even if its value would turn out undefined.
    const [, name, expression] = STATEMENT.exec(written(statement)) ?? [];
    const parsed = expression ? parse(bare(expression)) : null;
    return name !== undefined && parsed ? [{ name, from: parsed.names }] : [];
  });
