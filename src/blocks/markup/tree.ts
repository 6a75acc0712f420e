import { isFlexibleTag, isInlineTag } from '../tags';
import type { Attributes, UiElement, UiNode } from '../ui-node';
import { usualAttributes } from './usual-attributes';
import { usualForm } from './usual-form';

/** The tree of a block, built up as its source arrives. */

interface Open {
  id: string;
  tag: string;
  attrs: Attributes;
  /** Where it begins in the source. */
  start: number;
  children: UiNode[];
  /** How many of the children are elements. */
  elements: number;
  /** How many runs of words it was given, and how far in it stands. The outline form counts these. */
  runs: number;
  indent: number;
  words?: Bracketed;
}

/** A tag that turns out to be words in angle brackets when nothing closes it. */
export interface Bracketed {
  text: string;
  /** It hardly can be a tag, and shows while it may still be closed. */
  isLikely: boolean;
  /** Words stand before it in its line. Then nothing stands in it that has lines of its own. */
  isInLine: boolean;
}

type Level = Pick<Open, 'children' | 'elements' | 'runs'>;

/** How the source ends. */
interface End {
  /** What is still open ends with it. */
  isClosed: boolean;
  /** Its last words are perhaps not written to their end. */
  mayGrow: boolean;
}

interface NewElement {
  tag: string;
  attrs: Attributes;
  start: number;
  indent?: number;
  words?: Bracketed;
}

/**
 * What is nested deeper is drawn where it stands, without its own element. No reply needs it, and ids and views grow with
 * each level.
 */
const MOST_DEEP = 100;

export function joinText(nodes: UiNode[], text: string): void {
  if (!text) return;
  const last = nodes.at(-1);
  if (last?.type === 'text') nodes[nodes.length - 1] = { type: 'text', text: last.text + text };
  else nodes.push({ type: 'text', text });
}

/** Puts nodes behind others, where texts join. */
function append(nodes: UiNode[], more: readonly UiNode[]) {
  for (const node of more) {
    if (node.type === 'element') nodes.push(node);
    else {
      joinText(nodes, node.text);
      if (node.tail) nodes[nodes.length - 1] = { ...nodes.at(-1)!, tail: true } as UiNode;
    }
  }
}

const isLine = (nodes: readonly UiNode[]) =>
  nodes.every((node) => node.type === 'text' || isInlineTag(node.tag) || isFlexibleTag(node.tag));

export type Tree = ReturnType<typeof createTree>;

export function createTree(root: Level = { children: [], elements: 0, runs: 0 }, stack: Open[] = []) {
  const innermost = (): Level => stack.at(-1) ?? root;

  const close = (source: string, end: number) => {
    const open = stack.pop();
    if (open) innermost().children.push(closedElement(open, open.children, source.slice(open.start, end)));
  };

  /** Ends the innermost element, which no tag of its own has closed. */
  const leave = (source: string, end: number) => {
    const { words, children } = stack.at(-1) ?? {};
    if (!words || !children || !isLine(children)) return close(source, end);
    stack.pop();
    append(innermost().children, [{ type: 'text', text: words.text }, ...children]);
  };

  return {
    /** The open elements, the innermost last. */
    stack: stack as readonly Readonly<Pick<Open, 'tag' | 'indent' | 'words'>>[],
    last: () => innermost().children.at(-1),
    addText: (text: string) => joinText(innermost().children, text),

    open({ tag, attrs, start, indent = 0, words }: NewElement): boolean {
      if (stack.length >= MOST_DEEP) return false;
      const level = innermost();
      const parent = stack.at(-1);
      const id = `${parent ? `${parent.id}.` : ''}${level.elements}`;
      level.elements += 1;
      stack.push({ id, tag, attrs: usualAttributes(tag, attrs), start, indent, words, children: [], elements: 0, runs: 0 });
      return true;
    },

    /** Closes the innermost element, which ends where `end` says. */
    close,
    leave,

    /** Adds a run of words. `nodesOf` makes its nodes, whose elements are named after the run. */
    addRun(nodesOf: (run: string) => readonly UiNode[]) {
      const level = innermost();
      const run = `${stack.at(-1)?.id ?? 'r'}.l${level.runs}`;
      level.runs += 1;
      joinText(level.children, '\n');
      for (const node of nodesOf(run)) {
        if (node.type === 'element') level.children.push(node);
        else joinText(level.children, node.text);
      }
    },

    /** The same tree once more, which can grow apart from this one. */
    copy: () => createTree({ ...root, children: [...root.children] }, stack.map((open) => ({ ...open, children: [...open.children] }))),

    /** The nodes as they stand, with a text behind them that may still become something else. */
    nodes(source: string, { isClosed, mayGrow }: End, rest = ''): readonly UiNode[] {
      let inner: readonly UiNode[] = [];
      let nodes: UiNode[] = [];
      for (const level of [...stack.toReversed(), root]) {
        nodes = [...level.children];
        append(nodes, inner);
        endWith(nodes, inner.length > 0 ? '' : rest, mayGrow);
        if (!('id' in level)) break;
        inner = unfinished(level as Open, nodes, source, isClosed);
      }
      return nodes;
    },
  };
}

const closedElement = ({ id, tag, attrs }: Open, children: readonly UiNode[], source: string): UiElement => ({
  type: 'element',
  id,
  tag,
  ...usualForm(tag, id, { attrs, children }, true),
  closed: true,
  source,
});

/** An element that is still open. Words in brackets stand in the line that they were written in. */
function unfinished(open: Open, children: readonly UiNode[], source: string, isClosed: boolean): readonly UiNode[] {
  const { id, tag, attrs, words } = open;
  if (words && isLine(children)) {
    const isShown = isClosed || words.isLikely;
    return isShown ? [{ type: 'text', text: words.text }, ...children] : children;
  }
  return [isClosed ? closedElement(open, children, source.slice(open.start)) : { type: 'element', id, tag, ...usualForm(tag, id, { attrs, children }, false), closed: false }];
}

function endWith(nodes: UiNode[], rest: string, mayGrow: boolean) {
  joinText(nodes, rest);
  const last = nodes.at(-1);
  if (mayGrow && last?.type === 'text') nodes[nodes.length - 1] = { ...last, tail: true };
}
