import { joinText } from './markup/tree';
import type { UiElement, UiNode } from './ui-node';

interface TableCell {
  key: string;
  heading: boolean;
  align?: string;
  nodes: readonly UiNode[];
}

export interface TableRow {
  key: string;
  cells: readonly TableCell[];
}

/** The rows of a table, which is written in elements or as lines with bars between the cells. */
export function tableRows(nodes: readonly UiNode[]): TableRow[] {
  const rows = rowElements(nodes);
  return rows.length > 0 ? rows.map(rowOf) : linesOf(nodes);
}

const rowElements = (nodes: readonly UiNode[]): UiElement[] =>
  nodes.flatMap((node) => {
    if (node.type === 'text') return [];
    if (node.tag === 'tr') return [node];
    return node.tag === 'tsection' ? rowElements(node.children) : [];
  });

const rowOf = ({ id, children }: UiElement): TableRow => ({
  key: id,
  cells: children.flatMap((cell) =>
    cell.type === 'element' && (cell.tag === 'td' || cell.tag === 'th')
      ? [{ key: cell.id, heading: cell.tag === 'th', align: cell.attrs.get('align'), nodes: cell.children }]
      : [],
  ),
});

/** What stands between two bars, or before the first and behind the last. */
type Piece = UiNode[];

/** A bar, but for those in code. */
const CELL_END = /\|(?=(?:[^`]*`[^`]*`)*[^`]*$)/;

/** Elements among the words stay in the cell that they stand in. */
function linesOf(nodes: readonly UiNode[]): TableRow[] {
  const lines: Piece[][] = [[[]]];
  for (const node of nodes) {
    if (node.type === 'element') {
      lines.at(-1)!.at(-1)!.push(node);
      continue;
    }
    node.text.split('\n').forEach((line, index) => {
      if (index > 0) lines.push([[]]);
      line.split(CELL_END).forEach((text, place) => {
        const pieces = lines.at(-1)!;
        if (place > 0) pieces.push([]);
        joinText(pieces.at(-1)!, text);
      });
    });
  }
  const kept = lines.filter((pieces) => pieces.length > 1);
  const isDashes = (pieces: readonly Piece[]) =>
    pieces.every((piece) => piece.every((node) => node.type === 'text' && /^[\s:-]*$/.test(node.text)));
  const hasHeader = kept.length > 1 && isDashes(kept[1]!);
  return kept
    .filter((pieces) => !isDashes(pieces))
    .map((pieces, row) => ({
      key: `r${row}`,
      cells: withoutEdges(pieces).map((piece, cell) => ({
        key: `c${cell}`,
        heading: hasHeader && row === 0,
        nodes: trimmed(piece),
      })),
    }));
}

const isBlank = (piece: Piece | undefined) =>
  piece?.every((node) => node.type === 'text' && !node.text.trim()) ?? false;

/** A bar at the start and one at the end only frame the line. */
const withoutEdges = (pieces: readonly Piece[]) =>
  pieces.slice(isBlank(pieces[0]) ? 1 : 0, pieces.length > 1 && isBlank(pieces.at(-1)) ? -1 : undefined);

function trimmed(piece: Piece): readonly UiNode[] {
  return piece
    .map((node, index): UiNode => {
      if (node.type === 'element') return node;
      const start = index === 0 ? node.text.trimStart() : node.text;
      return { type: 'text', text: index === piece.length - 1 ? start.trimEnd() : start };
    })
    .filter((node) => node.type === 'element' || node.text !== '');
}
