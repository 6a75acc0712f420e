/*
 * Brings the attributes and children of an element to one form, chosen by its tag. Quizzes and
 * choices get their options from child elements, details a title from its summary, tables their
 * lines from attributes, and inputs a value from the words between their tags. Other tags pass
 * through withWords and then withEntries; no tag is listed for both, so at most one of them
 * changes anything. What comes in is never altered: maps are copied before they are set, and
 * children go into new arrays.
 */
import { listOf } from '../attributes';
import { isInlineTag } from '../tags';
import { elementsOf, hasWords, type UiElement, type UiNode } from '../ui-node';
import { nodeWords } from '../words';

import { listed, rowsIn } from './usual-attributes';

/** Replies write one thing in many ways. All of it is read, drawn, kept and copied in the form that this gives it. */

type Parts = Pick<UiElement, 'attrs' | 'children'>;

/** Attributes that hold the words of an element, where it has none between its tags. */
const WORDS = new Map([
  ['button', ['text', 'label', 'title']],
  ['heading', ['text', 'title', 'label']],
  ['badge', ['text', 'label']],
  ['check', ['text', 'label', 'title']],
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
  // Tags in FIRST_WORDS get the words at once, even while open or beside other children. Those in
  // WORDS must wait until the element is closed without words, since words may still arrive
  // between the tags. The first name whose value is not blank wins: with text="" and
  // description="Hi", a callout shows "Hi".
  const name = (FIRST_WORDS.get(tag) ?? (isClosed && !hasWords(children) ? WORDS.get(tag) : undefined))?.find((each) => attrs.get(each)?.trim());
  return name ? [{ type: 'text', text: attrs.get(name)! }, ...children] : children;
}

const isOption = (node: UiNode): node is UiElement => node.type === 'element' && node.tag === 'option';
const MARKS = ['correct', 'answer', 'right'];

/** The answers to choose from may stand between the tags of a quiz, and so may what there is to choose from elsewhere. */
function withOptions(tag: string, { attrs, children }: Parts): Parts {
  const options = children.filter(isOption);
  // An options attribute wins, even an empty one; option elements then stay among the children.
  if (options.length === 0 || attrs.has('options')) return { attrs, children };
  const labels = options.map((option) => nodeWords(option.children).trim());
  // Gives the place of the first marked option, or -1. The bare attribute is enough, so correct
  // counts, while correct="false" does not.
  const isMarked = (names: readonly string[]) => options.findIndex(({ attrs: own }) => names.some((name) => own.has(name) && own.get(name) !== 'false'));
  const found = new Map(attrs).set('options', listed(labels));
  const others = children.filter((node) => !isOption(node));
  if (tag === 'choice') {
    // An option without a value is known by its label. Values and labels keep the same order and
    // length, so that a place in one list fits the other.
    const values = options.map((option, index) => option.attrs.get('value') ?? labels[index]!);
    // Where nothing is marked, the place is -1 and this is undefined, so no value is set. A value
    // on the element itself goes before a marked option.
    const chosen = values[isMarked(['selected', 'checked', 'default'])];
    if (chosen !== undefined && !found.has('value')) found.set('value', chosen);
    return { attrs: found.set('options', listed(values)).set('labels', listed(labels)), children: others };
  }
  const right = isMarked(MARKS);
  const given = attrs.get('answer') ?? attrs.get('correct');
  // Without the check for undefined, a quiz that names no answer would match the first option that
  // has no value.
  const named = options.findIndex((option) => given !== undefined && option.attrs.get('value') === given);
  // A mark on an option goes before the answer named on the quiz. With answer="l" and options
  // valued "p" and "l", no mark is found, the named place is 1, and the answer becomes "2",
  // counted from one. Where neither finds a place, the attributes keep the answer as written.
  const place = right < 0 ? named : right;
  return { attrs: place < 0 ? found : found.set('answer', String(place + 1)), children: others };
}

/** What the lines of such an element are, when they stand in it as they would in Markdown. */
const ENTRIES = new Map([
  ['list', 'item'],
  ['steps', 'step'],
  ['checklist', 'check'],
]);
/**
 * Every part may be absent, so this matches any text, if need be with nothing. "- [x] Hat" loses
 * "- [x] " and gives the box "x"; a line that starts with "2024." keeps it, as a number has at
 * most three digits.
 */
const POINT = /^\s*(?:[-*+•]|\d{1,3}[.)])?\s*(?:\[([ x])\]\s*)?/i;

function withEntries(tag: string, id: string, { attrs, children }: Parts, closed: boolean): readonly UiNode[] {
  const entry = ENTRIES.get(tag);
  if (!entry) return children;
  // Inline elements belong to the words of a line, so they do not keep the children from being
  // read as lines.
  const elements = elementsOf(children).filter((node) => !isInlineTag(node.tag));
  if (elements.length > 0)
    return entry === 'check' ? children.map((node) => (node.type === 'element' && node.tag === 'item' ? { ...node, tag: 'check' } : node)) : children;

  // Text is cut at its line breaks, and an element joins the line that is open when it comes. "-
  // Milk\n- <b>Eggs</b>" becomes two lines, the second made of "- " and the element.
  const lines: UiNode[][] = [[]];
  for (const node of children) {
    if (node.type === 'element') lines.at(-1)!.push(node);
    else
      node.text.split('\n').forEach((text, index) => {
        // The first piece carries on the line that earlier nodes began; only a line break opens
        // another.
        if (index > 0) lines.push([]);
        if (text) lines.at(-1)!.push({ ...node, text });
      });
  }
  const written = lines.filter(hasWords);
  // The items attribute counts only where no line has words. Blank lines are gone before the
  // entries are numbered, so they take up no ids.
  const given = written.length > 0 ? written : listOf(attrs.get('items')).map((text): UiNode[] => [{ type: 'text', text }]);
  return given.map(([first, ...rest], index): UiElement => {
    const [point = '', box] = first?.type === 'text' ? (POINT.exec(first.text) ?? []) : [];
    const words = first?.type === 'text' ? { ...first, text: first.text.slice(point.length) } : first!;
    // "[x]" sets checked, while the blank in "[ ]" trims to nothing and leaves the entry open.
    const own = new Map(box?.trim() ? [['checked', '']] : []);
    return { type: 'element', id: `${id}.${index}`, tag: entry, attrs: own, children: [words, ...rest], closed, source: closed ? nodeWords([words, ...rest]) : undefined };
  });
}

/** The title of what opens stands in an element of its own, as on web pages. */
function withSummary({ attrs, children }: Parts): Parts {
  // Only the first summary gives the title, in place of any title attribute. Further ones stay
  // among the children.
  const summary = elementsOf(children, 'summary')[0];
  if (!summary) return { attrs, children };
  return { attrs: new Map(attrs).set('title', nodeWords(summary.children).trim()), children: children.filter((node) => node !== summary) };
}

/** The cells of a table may stand in its attributes. */
function withRows({ attrs, children }: Parts): readonly UiNode[] {
  const rows = rowsIn(attrs.get('rows') ?? attrs.get('data'));
  // Words between the tags go before rows in the attributes.
  if (!rows || hasWords(children)) return children;
  const head = listOf(attrs.get('headers') ?? attrs.get('columns'));
  // A bar inside a cell would end it early, so it becomes a slash. Null and undefined give an
  // empty cell; ["1", 2] gives "| 1 | 2 |".
  const lineOf = (cells: readonly unknown[]) => `|${cells.map((cell) => ` ${String(cell ?? '').replaceAll('|', '/')} |`).join('')}`;
  const lines = rows.map((row) => lineOf(Array.isArray(row) ? row : Object.values(row as object)));
  return [{ type: 'text', text: [...(head.length > 0 ? [lineOf(head), lineOf(head.map(() => '---'))] : []), ...lines].join('\n') }];
}

export function usualForm(tag: string, id: string, written: Parts, isClosed: boolean): Parts {
  switch (tag) {
    case 'quiz':
    case 'choice':
      return withOptions(tag, written);
    case 'details':
      return withSummary(written);
    case 'table':
      return { ...written, children: withRows(written) };
    case 'input': {
      const text = nodeWords(written.children).trim();
      // A value attribute goes before the words between the tags. The children are dropped either
      // way.
      return { attrs: text && !written.attrs.has('value') ? new Map(written.attrs).set('value', text) : written.attrs, children: [] };
    }
    default:
      return { attrs: written.attrs, children: withEntries(tag, id, { ...written, children: withWords(tag, written, isClosed) }, isClosed) };
  }
}
