import { closeHistory } from 'prosemirror-history';
import type { Transaction } from 'prosemirror-state';
import { ReplaceStep } from 'prosemirror-transform';

/** So many words are taken back at once. */
const WORDS = 5;

type Kind = 'typed' | 'deleted' | 'other';

function kindOf({ steps: [step, ...others] }: Transaction): Kind {
  if (!(step instanceof ReplaceStep) || others.length > 0) return 'other';
  const { content, openStart } = step.slice;
  if (content.size === 0) return 'deleted';
  return openStart === 0 && content.childCount === 1 && content.firstChild!.isText ? 'typed' : 'other';
}

/** The package takes back all since the last pause. Here it goes by a few words, and whatever isn't typed goes by itself. */
export function createUndoSteps() {
  let last: Kind = 'other';
  let words = 0;
  return (tr: Transaction): Transaction => {
    // What belongs to a change before it, such as the second half of a move, is taken back with that.
    if (!tr.docChanged || tr.getMeta('addToHistory') === false || tr.getMeta('appendedTransaction')) return tr;
    const kind = kindOf(tr);
    const text = kind === 'typed' ? (tr.steps[0] as ReplaceStep).slice.content.firstChild!.text! : '';
    if (/^\s/.test(text)) words += 1;
    const goesOn = kind === last && kind !== 'other' && words < WORDS;
    last = kind;
    if (goesOn) return tr;
    words = 0;
    return closeHistory(tr);
  };
}
