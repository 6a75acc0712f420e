import { lineAt } from '@/foundation/fences';
import { beginsWith } from '@/prose/begins-with';

import { couldBecomeTag, isKnownTag, isVoidTag, resolveTag } from '../tags';
import type { Attributes, UiElement, UiNode } from '../ui-node';

import { parseMarkup, readAttributes, type ReadNodes } from './tag-form';
import { createTree, type Tree } from './tree';

/** Reads blocks that are written as an outline: an element a line, what it holds indented below it. */

/** Tags that can be followed by their words. */
const WORDY: ReadonlySet<string> = new Set([
  'text',
  'heading',
  'badge',
  'button',
  'check',
  'item',
  'td',
  'th',
  'quote',
  'callout',
  'step',
]);

const TAG_WORD = /^[a-z][a-z0-9_-]*/;
const FLAGS = '(?:ordered|multiple|checked|open|solid|stacked|italic|send)';
const VALUE = `(?:"[^"]*"|'[^']*'|\\{[^}]*\\}|[^\\s"']+)`;
const ATTRIBUTE = new RegExp(`\\s+(?:[a-zA-Z_:][\\w:-]*=${VALUE}|${FLAGS})(?=\\s|$)`, 'y');

interface ElementLine {
  tag: string;
  attrs: Attributes;
  words: string;
}

/** Takes a line without the white space around it. Undefined for a line of words. */
export function readElementLine(line: string): ElementLine | undefined {
  const word = TAG_WORD.exec(line)?.[0];
  if (!word || /^\S/.test(line.slice(word.length))) return undefined;
  const { tag, implied = [] } = resolveTag(word);
  if (!isKnownTag(tag)) return undefined;
  let end = word.length;
  ATTRIBUTE.lastIndex = end;
  while (ATTRIBUTE.test(line)) end = ATTRIBUTE.lastIndex;
  const words = line.slice(end).trim();
  if (words && !WORDY.has(tag)) return undefined;
  return { tag, attrs: new Map([...implied, ...readAttributes(line.slice(word.length, end))]), words };
}

const indentOf = (line: string): number =>
  [.../^[ \t]*/.exec(line)![0]].reduce((indent, sign) => indent + (sign === '\t' ? 2 : 1), 0);

/** Whether a line that is still being written may become an element. */
export function mayBecomeElement(line: string): boolean {
  const word = TAG_WORD.exec(line)?.[0];
  if (!word) return false;
  return isKnownTag(resolveTag(word).tag) || (word === line && couldBecomeTag(word));
}

/** Names the elements of a run of words after it. */
function adopt(nodes: readonly UiNode[], run: string): readonly UiNode[] {
  let count = 0;
  const name = (node: UiNode, parent: string): UiNode => {
    if (node.type === 'text') return node;
    const id = `${parent}w${count}`;
    count += 1;
    return { ...node, id, children: node.children.map((child) => name(child, id)) };
  };
  return nodes.map((node) => name(node, run));
}

const isOfRun = (node: UiNode | undefined): node is UiElement => node?.type === 'element' && node.id.includes('l');

interface Line {
  text: string;
  start: number;
  /** It may still grow. */
  isOpen: boolean;
  isCut?: boolean;
}

function takeLine(tree: Tree, source: string, { text, start, isOpen, isCut }: Line) {
  const line = text.trim();
  if (!line) {
    // Two line feeds make a paragraph.
    const last = tree.last();
    if (!isOpen && (last?.type === 'text' || isOfRun(last))) tree.addText('\n');
    return;
  }
  const indent = indentOf(text);
  while ((tree.stack.at(-1)?.indent ?? -1) >= indent) tree.close(source, start);

  const addWords = (words: string) => tree.addRun((run) => adopt(parseMarkup(words, !isOpen, isCut), run));
  const element = readElementLine(line);
  if (!element) {
    addWords(line);
    return;
  }
  const { tag, attrs, words } = element;
  if (!tree.open({ tag, attrs, start, indent })) return;
  if (isVoidTag(tag)) tree.close(source, start + text.length);
  else if (words) addWords(words);
}

/** Reads a growing source as `createTagReader` does. */
export function createOutlineReader(): ReadNodes {
  let tree = createTree();
  /** The lines that are in the tree. */
  let taken = '';

  return (source, complete, isCut = false) => {
    if (!beginsWith(source, taken)) {
      tree = createTree();
      taken = '';
    }
    let start = taken.length;
    let read = lineAt(source, start);
    while (!read.isOpen) {
      takeLine(tree, source, { text: read.line, start, isOpen: false });
      start = read.next;
      read = lineAt(source, start);
    }
    taken = source.slice(0, start);

    const end = { isClosed: complete, mayGrow: !complete || isCut };
    const line = read.line.trim();
    const isHeld = end.mayGrow && mayBecomeElement(line) && !(complete && readElementLine(line));
    if (isHeld) return tree.nodes(source, end);
    const shown = tree.copy();
    takeLine(shown, source, { text: read.line, start, isOpen: !complete, isCut });
    return shown.nodes(source, end);
  };
}
