import { isFlexibleTag, isInlineTag } from '../tags';
import { hasLooseWords, hasWords, type UiElement, type UiNode } from '../ui-node';

export type UiGroup = { kind: 'prose'; key: string; nodes: readonly UiNode[] } | { kind: 'block'; node: UiElement };

/** Gathers words and what stands among them. Badges, icons and pictures do so only where there are words. */
export function groupNodes(nodes: readonly UiNode[]): UiGroup[] {
  const hasLoose = hasLooseWords(nodes);
  const isInRun = (node: UiNode) =>
    node.type === 'text' || isInlineTag(node.tag) || (hasLoose && isFlexibleTag(node.tag));

  const groups: UiGroup[] = [];
  let from = 0;
  const endRun = (end: number) => {
    const run = nodes.slice(from, end);
    if (hasWords(run)) groups.push({ kind: 'prose', key: `p${from}`, nodes: run });
  };
  nodes.forEach((node, index) => {
    if (node.type === 'text' || isInRun(node)) return;
    endRun(index);
    groups.push({ kind: 'block', node });
    from = index + 1;
  });
  endRun(nodes.length);
  return groups;
}

/** Whether both are drawn alike. A closed element with the same source is the same one, read anew. */
export function sameNode(one: UiNode, other: UiNode): boolean {
  if (one === other) return true;
  if (one.type === 'text' || other.type === 'text')
    return one.type === 'text' && other.type === 'text' && one.text === other.text && one.tail === other.tail;
  return one.closed && other.closed && one.id === other.id && one.source === other.source;
}

export const sameNodes = (one: readonly UiNode[], other: readonly UiNode[]) =>
  one.length === other.length && one.every((node, index) => sameNode(node, other[index]!));
