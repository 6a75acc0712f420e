import { hasWords, type Attributes, type UiElement, type UiNode } from '../ui-node';
import { nodeWords } from '../words';

/** Replies write one thing in many ways. All of it is read, drawn, kept and copied in the form that this gives it. */

type Parts = Pick<UiElement, 'attrs' | 'children'>;

/** Scripts put a value in braces. */
const LITERAL = /^\s*\{\s*(?:(-?\d+(?:\.\d+)?|true|false|null)|"([^"]*)"|'([^']*)')\s*\}\s*$/;
/** What they hold is a value. Elsewhere a number in braces is one to be written out in the device's language. */
const HOLDERS: ReadonlySet<string> = new Set(['slider', 'input', 'choice', 'toggle', 'tabs', 'details', 'var', 'check', 'quiz']);

/** `["a", "b"]`, also in braces. */
const LIST = /^\s*\{?\s*\[((?:"(?:[^"\\]|\\.)*"|'(?:[^'\\]|\\.)*'|[^[\]"'])*)\]\s*\}?\s*$/;
const ITEMS = /"((?:[^"\\]|\\.)*)"|'((?:[^'\\]|\\.)*)'|[^\s,][^,]*/g;

/** Each ends with a bar, as a single one may hold commas. */
const listed = (items: readonly string[]) => items.map((item) => `${item}|`).join('');

function usualValue(tag: string, name: string, value: string): string {
  const [, items] = name === 'options' ? (LIST.exec(value) ?? []) : [];
  if (items !== undefined) return listed(Array.from(items.matchAll(ITEMS), ([bare, one, other]) => (one ?? other ?? bare).replace(/\\(.)/g, '$1').trim()));
  const [, plain, one, other] = LITERAL.exec(value) ?? [];
  return plain && !HOLDERS.has(tag) && !/^[tf]/.test(plain) ? value : (plain ?? one ?? other ?? value);
}

/** Attributes that hold the words of an element, where it has none between its tags. */
const WORDS = new Map([
  ['button', ['text', 'label', 'title']],
  ['heading', ['text', 'title', 'label']],
  ['badge', ['text', 'label']],
  ['text', ['text', 'content']],
]);

/** The same where they stand before others. */
const FIRST_WORDS = new Map([
  ['callout', ['text', 'description', 'content', 'message', 'body']],
  ['quote', ['text', 'content', 'quote']],
  ['step', ['description', 'text', 'content', 'details']],
  ['item', ['text', 'content']],
  ['card', ['text', 'content', 'body']],
]);

function withWords(tag: string, { attrs, children }: Parts, isClosed: boolean): readonly UiNode[] {
  const name = (FIRST_WORDS.get(tag) ?? (isClosed && !hasWords(children) ? WORDS.get(tag) : undefined))?.find((each) => attrs.get(each)?.trim());
  return name ? [{ type: 'text', text: attrs.get(name)! }, ...children] : children;
}

const isOption = (node: UiNode): node is UiElement => node.type === 'element' && node.tag === 'option';
const MARKS = ['correct', 'answer', 'right'];

/** The answers to choose from may stand between the tags of a quiz. */
function withOptions({ attrs, children }: Parts): Parts {
  const options = children.filter(isOption);
  if (options.length === 0 || attrs.has('options')) return { attrs, children };
  const right = options.findIndex((option) => MARKS.some((name) => option.attrs.has(name) && option.attrs.get(name) !== 'false'));
  const given = attrs.get('answer') ?? attrs.get('correct');
  const named = options.findIndex((option) => given !== undefined && option.attrs.get('value') === given);
  const place = right < 0 ? named : right;
  const found = new Map([...attrs, ['options', listed(options.map((option) => nodeWords(option.children).trim()))]]);
  return { attrs: place < 0 ? found : found.set('answer', String(place + 1)), children: children.filter((node) => !isOption(node)) };
}

export function usualForm(tag: string, written: Parts, isClosed: boolean): Parts {
  const { attrs, children } = tag === 'quiz' ? withOptions(written) : written;
  return { attrs, children: withWords(tag, { attrs, children }, isClosed) };
}

export const usualAttributes = (tag: string, attrs: Attributes): Attributes =>
  [...attrs.values()].some((value) => /^\s*[{[]/.test(value)) ? new Map(Array.from(attrs, ([name, value]) => [name, usualValue(tag, name, value)])) : attrs;
