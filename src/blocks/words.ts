import type { UiNode } from './ui-node';

/** The words of a list of nodes as they are written, run together. */
export const rawWords = (nodes: readonly UiNode[]): string =>
  nodes.map((node) => (node.type === 'text' ? node.text : rawWords(node.children))).join('');
