import { beginsWith } from '@/prose/begins-with';

import { createOutlineReader, mayBecomeElement, readElementLine } from './markup/outline';
import { createTagReader, type ReadNodes } from './markup/tag-form';
import type { UiNode } from './ui-node';

/** "wait": too little has arrived to tell. */
type Form = 'markup' | 'outline' | 'wait';

export function formOf(source: string, complete: boolean): Form {
  const text = source.trimStart();
  if (!text || text.startsWith('<')) return 'markup';
  const feed = text.indexOf('\n');
  const line = (feed < 0 ? text : text.slice(0, feed)).trimEnd();
  if (feed < 0 && !complete) return mayBecomeElement(line) ? 'wait' : 'markup';
  return readElementLine(line) ? 'outline' : 'markup';
}

/** Reads the source of a block again and again as it grows, each time only what is new. */
export function createUiReader(): ReadNodes {
  let reader: { form: Form; read: ReadNodes } | null = null;
  let last: { source: string; complete: boolean; nodes: readonly UiNode[] } | null = null;

  return (source, complete) => {
    if (last?.source === source && last.complete === complete) return last.nodes;
    // Once it can be told, the form stays.
    if (!reader || !last || !beginsWith(source, last.source)) {
      const form = formOf(source, complete);
      const read = form === 'outline' ? createOutlineReader() : form === 'markup' ? createTagReader() : () => [];
      reader = { form, read };
    }
    const nodes = reader.read(source, complete);
    last = { source, complete, nodes };
    if (reader.form === 'wait' || !source.trim()) reader = null;
    return nodes;
  };
}

/** The nodes of a block. A source that is not complete may end anywhere. */
export const parseUi = (source: string, complete = false): readonly UiNode[] => createUiReader()(source, complete);
