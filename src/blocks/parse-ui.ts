import { beginsWith } from '@/prose/begins-with';

import { createOutlineReader, mayBecomeElement, readElementLine } from './markup/outline';
import { createTagReader, type ReadNodes } from './markup/tag-form';
import type { UiNode } from './ui-node';

/** "wait": too little has arrived to tell. */
type Form = 'markup' | 'outline' | 'wait';

function formOf(source: string, complete: boolean, isCut = false): Form {
  const text = source.trimStart();
  if (!text || text.startsWith('<')) return 'markup';
  const feed = text.indexOf('\n');
  const line = (feed < 0 ? text : text.slice(0, feed)).trimEnd();
  if (feed < 0 && !complete) return mayBecomeElement(line) ? 'wait' : 'markup';
  if (readElementLine(line)) return 'outline';
  return feed < 0 && isCut && mayBecomeElement(line) ? 'wait' : 'markup';
}

/** Reads the source of a block again and again as it grows, each time only what is new. */
export function createUiReader(): ReadNodes {
  let reader: { form: Form; read: ReadNodes } | null = null;
  let last: { source: string; complete: boolean; isCut: boolean; nodes: readonly UiNode[] } | null = null;

  return (source, complete, isCut = false) => {
    if (last?.source === source && last.complete === complete && last.isCut === isCut) return last.nodes;
    // Once it can be told, the form stays.
    if (!reader || !last || !beginsWith(source, last.source)) {
      const form = formOf(source, complete, isCut);
      const read = form === 'outline' ? createOutlineReader() : form === 'markup' ? createTagReader() : () => [];
      reader = { form, read };
    }
    const nodes = reader.read(source, complete, isCut);
    last = { source, complete, isCut, nodes };
    if (reader.form === 'wait' || !source.trim()) reader = null;
    return nodes;
  };
}

/** The nodes of a block. A source that is not complete may end anywhere. */
export const parseUi = (source: string, complete = false, isCut = false): readonly UiNode[] =>
  createUiReader()(source, complete, isCut);
