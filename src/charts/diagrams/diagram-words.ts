import { decodeReferences } from '@/foundation/character-references';

import type { Drawing } from './drawing';
import { keptDrawing } from './stage-memory';

const KINDS: Partial<Record<string, string>> = {
  flowchart: 'Flowchart',
  graph: 'Flowchart',
  sequenceDiagram: 'Sequence diagram',
  classDiagram: 'Class diagram',
  stateDiagram: 'State diagram',
  erDiagram: 'Entity diagram',
  gantt: 'Gantt chart',
  pie: 'Pie chart',
  journey: 'Journey',
  gitGraph: 'Git graph',
  mindmap: 'Mind map',
  timeline: 'Timeline',
};

/** What may stand before the word that tells the kind: settings and comments. */
const HEAD = /^\s*(?:---\n[^]*?\n---\s*|%%.*\s*)*/;
const TEXT = /<text[\s>][^]*?<\/text>/g;
/** Begins another line of the same text. */
const LINE = /<tspan[^>]*\sx="[^>]*>/g;
const TAG = /<[^>]*>/g;

const wordsOf = (text: string) => decodeReferences(text.replace(LINE, ' ').replace(TAG, '')).replace(/\s+/g, ' ').trim();

/** What a diagram is and, once it has been drawn, the words in it, for somebody who can't see it. */
export function diagramWords(source: string, drawing: Pick<Drawing, 'svg'> | null = keptDrawing(source)): string {
  const name = /^\w*/.exec(source.replace(HEAD, ''))![0];
  const kind = KINDS[name] ?? 'Diagram';
  const texts = drawing?.svg.match(TEXT) ?? [];
  const place = (words: string) => source.indexOf(words) + 1 || source.length + 1;
  // The drawing has some twice, and in an order in which nobody would tell them.
  const words = [...new Set(texts.map(wordsOf))].filter(Boolean).sort((one, other) => place(one) - place(other));
  return words.length ? `${kind}: ${words.join(', ')}` : kind;
}
