import { Slice } from 'prosemirror-model';
import { Plugin, Selection, type EditorState, type Transaction } from 'prosemirror-state';
import { cellAround } from 'prosemirror-tables';
import type { EditorView } from 'prosemirror-view';

import type { Refuse } from '../commands';
import { NO_FILES } from '../refusals';
import { schema } from '../schema';
import { cutOut, cutPlace, putBack } from './cut-place';
import { looksLikeCode } from './looks-like-code';
import { addOwnContent, readOwnContent } from './own-content';
import { putIn } from './put-in';
import { readHtml } from './read-html';
import { readText } from './read-text';
import { writeText } from './write-text';

function copy(view: EditorView, event: ClipboardEvent): boolean {
  const { selection } = view.state;
  if (selection.empty || !event.clipboardData) return false;
  const slice = selection.content();
  const { dom, text } = view.serializeForClipboard(slice);
  addOwnContent(dom, slice);
  event.preventDefault();
  event.clipboardData.clearData();
  event.clipboardData.setData('text/html', dom.innerHTML);
  event.clipboardData.setData('text/plain', text);
  if (event.type === 'cut') view.dispatch(cutOut(view.state, slice).scrollIntoView().setMeta('uiEvent', 'cut'));
  return true;
}

/** Reads what another program has laid down for whoever takes it. */
function readOthers({ selection, storedMarks }: EditorState, data: DataTransfer, page: HTMLElement, refuse: Refuse): Slice {
  const text = data.getData('text/plain');
  const { content, lacksPictures } = readHtml(page);
  // Many programs lay a picture of the words beside them.
  const isFile = content.size === 0 && !text && data.files.length > 0;
  if (lacksPictures || isFile) refuse(NO_FILES);

  // Of code some pages know nothing but its colours.
  const isMereWords = content.content.every(({ type }) => type === schema.nodes.paragraph);
  if (content.size > 0 && !(isMereWords && looksLikeCode(text))) return new Slice(content, 0, 0);
  const { $from } = selection;
  return new Slice(readText(text, { active: storedMarks ?? $from.marks(), isAmongWords: $from.parent.content.size > 0 }), 0, 0);
}

/** Puts what lies ready where the cursor is. */
function take(state: EditorState, data: DataTransfer, refuse: Refuse): Transaction {
  const { body } = new DOMParser().parseFromString(data.getData('text/html'), 'text/html');
  const own = readOwnContent(body);
  const back = own && putBack(state, own);
  if (back) return back;
  if (!state.selection.$from.parent.type.spec.code) return putIn(state, own ?? readOthers(state, data, body, refuse));
  const text = (data.getData('text/plain') || body.textContent).replace(/\r\n?/g, '\n');
  // No text would take away what is selected.
  if (text) return state.tr.insertText(text);
  if (data.files.length > 0) refuse(NO_FILES);
  return state.tr;
}

/** All that is copied out of a document, and all that comes into it from elsewhere. */
export const clipboard = (refuse: Refuse): Plugin[] => [
  cutPlace,
  new Plugin({
    props: {
      clipboardTextSerializer: writeText,
      // All is read below, and only once.
      transformPastedHTML: () => '',
      handleDOMEvents: { copy, cut: copy },
      handlePaste(view, { clipboardData }) {
        if (!clipboardData) return false;
        view.dispatch(take(view.state, clipboardData, refuse).scrollIntoView().setMeta('paste', true).setMeta('uiEvent', 'paste'));
        return true;
      },
      handleDrop(view, { clientX: left, clientY: top, dataTransfer }, dragged, isMoved) {
        const place = view.posAtCoords({ left, top });
        if (!place || !dataTransfer) return false;
        // Blocks of the document itself need help only into a cell.
        const isOwn = view.dragging !== null;
        if (isOwn && !(dragged.content.firstChild?.isBlock && cellAround(view.state.doc.resolve(place.pos)))) return false;
        const { tr } = view.state;
        if (isOwn && isMoved) tr.deleteSelection();
        view.dispatch(tr.setSelection(Selection.near(tr.doc.resolve(tr.mapping.map(place.pos)))));
        const put = isOwn ? putIn(view.state, dragged) : take(view.state, dataTransfer, refuse);
        // Whatever was taken away for it is undone together with it.
        if (tr.docChanged) put.setMeta('appendedTransaction', tr);
        view.dispatch(put.setMeta('uiEvent', 'drop'));
        view.focus();
        return true;
      },
    },
  }),
];
