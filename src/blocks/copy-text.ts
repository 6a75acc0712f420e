import { sayNodes } from './copy-markup';
import { splitDrawnFences } from './drawn-fences';
import { parseUi } from './parse-ui';
import { buildScope } from './scope';

/** Replies as text for the clipboard: what is drawn in them is written as ordinary Markdown. */

const FENCE = '```';

export function plainReply(text: string): string {
  if (!text.includes(FENCE)) return text;
  return splitDrawnFences(text)
    .map((part) => {
      if (part.type === 'text') return part.text;
      if (part.type === 'ui') return `${uiToMarkdown(part.source, !part.closed)}\n`;
      return `${FENCE}mermaid\n${part.source}${part.closed ? `${FENCE}\n` : ''}`;
    })
    .join('');
}

/** A block as its markup gives it, without what the person set. `isCut`: the reply stops short in it. */
export function uiToMarkdown(source: string, isCut = false): string {
  const nodes = parseUi(source, true, isCut);
  return sayNodes(nodes, buildScope(nodes, new Map()));
}
