import type { UiNode } from './ui-node';

/** The words of a list of nodes as they are written, run together. */
export const nodeWords = (nodes: readonly UiNode[]): string =>
  nodes.map((node) => (node.type === 'text' ? node.text : nodeWords(node.children))).join('');
