/** Reads the small language in which blocks compute. */

type UnaryOp = '-' | '!';
/**
 * Follows the keys of `LEVELS`. An operator added there must also be matched by `OPERATOR` and
 * handled in evaluate.ts, or computing with it fails.
 */
type BinaryOp = keyof typeof LEVELS;

export type Expression =
  | { kind: 'value'; value: number | string | boolean | null }
  | { kind: 'name'; name: string }
  | { kind: 'unary'; op: UnaryOp; operand: Expression }
  | { kind: 'binary'; op: BinaryOp; left: Expression; right: Expression }
  | { kind: 'choice'; test: Expression; yes: Expression; no: Expression }
  | { kind: 'call'; name: string; args: Expression[] };

/**
 * Parsed trees are kept in the cache and handed out again, so callers must not change them.
 * `names` holds no functions and no literals.
 */
export interface Parsed {
  tree: Expression;
  /** The names that it reads. */
  names: ReadonlySet<string>;
}

type Token = { type: 'number'; value: number } | { type: 'string' | 'name' | 'op'; value: string };

/** How tightly each operator binds. */
const LEVELS = {
  '||': 2,
  '&&': 3,
  '==': 4,
  '!=': 4,
  '<': 5,
  '<=': 5,
  '>': 5,
  '>=': 5,
  '+': 6,
  '-': 6,
  '*': 7,
  '/': 7,
  '%': 7,
  '^': 9,
} as const;
/**
 * Lower than each binary operator, so `a && b ? c : d` tests the whole of `a && b`.
 */
const CHOICE_LEVEL = 1;
/**
 * Between "*" and "^": -2^2 is -(2^2), but -x * 2 is (-x) * 2.
 */
const PREFIX_LEVEL = 8;
const POWER_LEVEL = 9;

/**
 * Gives 0 for signs that join no two operands, such as ")" or ",", which ends the loop in `read`.
 */
const levelOf = (op: string) => (Object.hasOwn(LEVELS, op) ? LEVELS[op as BinaryOp] : 0);

/** What is nested deeper can't be read: replies could exhaust the stack with it. */
const MOST_DEEP = 300;

/**
 * The sticky flag on these patterns makes them match exactly at `lastIndex`, so nothing unreadable
 * is skipped over.
 */
const SPACE = /\s+/y;
const NUMBER = /(\d+(\.\d+)?|\.\d+)([eE][+-]?\d+)?/y;
const TEXT = /"((?:[^"\\]|\\[^])*)"|'((?:[^'\\]|\\[^])*)'/y;
/** Replies also write functions as scripts do. */
const NAME = /(?:Math\s*\.\s*)?([a-z_]\w*)/iy;
/**
 * Longer signs stand first, or "===" would be read as "==" and "=". A dot counts only before a
 * letter, where a method may follow.
 */
const OPERATOR = /\*\*|===|!==|==|!=|<=|>=|&&|\|\||\.(?=[a-z])|[-+*/%^<>!?:(),=]/iy;

const WORDS = new Map([
  ['and', '&&'],
  ['or', '||'],
  ['not', '!'],
]);
const SAME = new Map([
  ['===', '=='],
  ['!==', '!='],
  ['**', '^'],
]);
const LITERALS = new Map([
  ['true', true],
  ['false', false],
  ['null', null],
]);

/**
 * Looked up by the whole match, before "Math." is dropped, so the spelling must be exact.
 */
const CONSTANTS = new Map([
  ['Math.PI', Math.PI],
  ['Math.E', Math.E],
]);

/** What scripts ask of a value, by the function that gives it here. Those without one give the value itself. */
const METHODS = new Map([
  ['toFixed', 'number'],
  ['toCurrency', 'money'],
  ['length', 'len'],
  ['includes', 'contains'],
  ['toLocaleString', undefined],
  ['toString', undefined],
]);

function tokenize(text: string): Token[] {
  const tokens: Token[] = [];
  let at = 0;
  // Moves on only after a match, so patterns can be tried in turn at the same place. `lastIndex`
  // is set each time because the patterns are shared.
  const take = (pattern: RegExp) => {
    pattern.lastIndex = at;
    const match = pattern.exec(text);
    if (match) at += match[0].length;
    return match;
  };
  while (at < text.length) {
    if (take(SPACE)) continue;
    const number = take(NUMBER);
    const string = number ? null : take(TEXT);
    const found = number || string ? null : take(NAME);
    const name = found?.[1];
    const constant = found && CONSTANTS.get(found[0]);
    if (constant) tokens.push({ type: 'number', value: constant });
    else if (number) tokens.push({ type: 'number', value: Number(number[0]) });
    else if (string) tokens.push({ type: 'string', value: (string[1] ?? string[2] ?? '').replace(/\\([^])/g, '$1') });
    else if (name) {
      // The words for operators count in any case, so no value named "and", "or" or "not" can be
      // read.
      const op = WORDS.get(name.toLowerCase());
      tokens.push(op ? { type: 'op', value: op } : { type: 'name', value: name });
    } else {
      const op = take(OPERATOR)?.[0];
      if (!op) throw new SyntaxError('unexpected character');
      tokens.push({ type: 'op', value: SAME.get(op) ?? op });
    }
  }
  return tokens;
}

/**
 * Parses by recursive descent, with the levels deciding how far an operand reaches. The functions
 * within share the position `at`, and each error is thrown for `parse` to catch.
 */
function build(tokens: readonly Token[]): Parsed {
  const names = new Set<string>();
  const depths = new WeakMap<Expression, number>();
  let at = 0;
  // Counts the calls of `read` that are still open, which guards the parser's own stack. `over`
  // guards those who walk the finished tree.
  let nested = 0;

  const isNext = (op: string) => tokens[at]?.type === 'op' && tokens[at]?.value === op;
  const expect = (op: string) => {
    if (!isNext(op)) throw new SyntaxError(`expected ${op}`);
    at += 1;
  };
  /** Long sums grow to the left, so that their depth shows only in what was read. */
  const over = <Node extends Expression>(node: Node, ...parts: Expression[]): Node => {
    // Literals and names have no entry and count as 0, so a sum of 200 ones has depth 199 and one
    // of 20,000 is refused.
    const depth = 1 + Math.max(0, ...parts.map((part) => depths.get(part) ?? 0));
    if (depth > MOST_DEEP) throw new SyntaxError('nested too deeply');
    depths.set(node, depth);
    return node;
  };

  // Takes operators only from level `least` upwards. In 7 - 2 - 1 the right side is read from
  // level 7, so it stops after 2, and the loop then subtracts 1 from 7 - 2.
  function read(least: number): Expression {
    nested += 1;
    if (nested > MOST_DEEP) throw new SyntaxError('nested too deeply');
    let left = readOperand();
    for (let token = tokens[at]; token?.type === 'op'; token = tokens[at]) {
      const level = levelOf(token.value);
      if (token.value === '?' && least <= CHOICE_LEVEL) {
        at += 1;
        const yes = read(0);
        expect(':');
        // Allowing another choice here makes `a ? b : c ? d : e` group to the right.
        const no = read(CHOICE_LEVEL);
        left = over({ kind: 'choice', test: left, yes, no }, left, yes, no);
      } else if (level > 0 && level >= least) {
        at += 1;
        const op = token.value as BinaryOp;
        // One level higher makes operators group to the left. "^" keeps its own level and groups
        // to the right, so 2^3^2 is 2^(3^2), or 512.
        const right = read(op === '^' ? POWER_LEVEL : level + 1);
        left = over({ kind: 'binary', op, left, right }, left, right);
      } else break;
    }
    nested -= 1;
    return left;
  }

  // Methods bind more tightly than a sign before them: -x.toFixed(1) negates the result of the
  // call. The value becomes the first argument of the function that stands for the method.
  function readOperand(): Expression {
    let operand = readPlain();
    while (isNext('.')) {
      const name = tokens[at + 1]?.value;
      if (typeof name !== 'string' || !METHODS.has(name)) throw new SyntaxError(`unknown method ${name}`);
      at += 2;
      const args = isNext('(') ? readArguments() : [];
      const called = METHODS.get(name);
      // For a method without a function the arguments are read but dropped, and the operand stays
      // as it is.
      if (called) operand = over({ kind: 'call', name: called, args: [operand, ...args] }, operand, ...args);
    }
    return operand;
  }

  function readArguments(): Expression[] {
    at += 1;
    const args: Expression[] = [];
    // Empty parentheses give no arguments. After a comma another expression must follow, so
    // `f(1,)` can't be read.
    while (!isNext(')')) {
      if (args.length > 0) expect(',');
      args.push(read(0));
    }
    at += 1;
    return args;
  }

  function readPlain(): Expression {
    const token = tokens[at];
    if (!token) throw new SyntaxError('unexpected end');
    at += 1;
    if (token.type === 'number' || token.type === 'string') return { kind: 'value', value: token.value };
    if (token.type === 'name') return readNamed(token.value);
    if (token.value === '(') {
      const inner = read(0);
      expect(')');
      return inner;
    }
    // A plus sign leaves no node, so it turns no text into a number.
    if (token.value === '+') return read(PREFIX_LEVEL);
    if (token.value !== '-' && token.value !== '!') throw new SyntaxError(`unexpected ${token.value}`);
    const operand = read(PREFIX_LEVEL);
    return over({ kind: 'unary', op: token.value, operand }, operand);
  }

  function readNamed(name: string): Expression {
    if (isNext('(')) {
      const args = readArguments();
      return over({ kind: 'call', name: name.toLowerCase(), args }, ...args);
    }
    const literal = LITERALS.get(name.toLowerCase());
    // Compared with undefined because false and null are literals too.
    if (literal !== undefined) return { kind: 'value', value: literal };
    names.add(name);
    return { kind: 'name', name };
  }

  const tree = read(0);
  // Leftover tokens make the whole text unreadable: in "x = 1" reading stops at "=", which has no
  // level.
  if (at < tokens.length) throw new SyntaxError('trailing input');
  return { tree, names };
}

const MOST_CACHED = 400;
/** Blocks read the same expressions each time they are drawn. Null stands for what can't be read. */
const cache = new Map<string, Parsed | null>();

export const forgetExpressions = () => cache.clear();

/** Gives null for what can't be read. */
export function parse(text: string): Parsed | null {
  const known = cache.get(text);
  // Only undefined means that the text is new. Null is a remembered failure and isn't parsed
  // again.
  if (known !== undefined) return known;
  let parsed: Parsed | null = null;
  try {
    parsed = build(tokenize(text));
  } catch {
    // Words in braces need not be an expression.
  }
  // Emptying comes before storing, so the newest entry stays and the cache never holds more than
  // 400. Losing entries costs only another parse, since the result depends on the text alone.
  if (cache.size >= MOST_CACHED) cache.clear();
  cache.set(text, parsed);
  return parsed;
}
