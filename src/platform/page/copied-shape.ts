import { userSelectOf } from '../mouse-selection.web';

/** Other programs know rows, cells and items only by these. */
const TAGS = { table: 'table', row: 'tr', columnheader: 'th', cell: 'td', list: 'ul', listitem: 'li' };
const PARTS = '[role=columnheader], [role=cell], [role=listitem]';

/** The number or bullet of an item. One that is selected from its middle on has none. */
function markOf(item: Element): Element | null {
  const mark = item.firstElementChild;
  return mark?.firstElementChild && userSelectOf(mark.firstElementChild) === 'none' ? mark : null;
}

function listOf(view: Element): HTMLElement {
  const numbers = [...view.children].map((item) => parseInt(markOf(item)?.textContent ?? ''));
  const numbered = numbers.findIndex((number) => !isNaN(number));
  if (numbered < 0) return document.createElement('ul');
  const list = document.createElement('ol');
  list.start = numbers[numbered]! - numbered;
  return list;
}

/** Firefox begins a line at each block, also within a cell. */
function keepOnLine(cell: Element) {
  for (const block of cell.querySelectorAll('div, p')) {
    const words = document.createElement('span');
    for (const { name, value } of block.attributes) words.setAttribute(name, value);
    words.append(...block.childNodes);
    block.replaceWith(words);
  }
}

function giveTags(copy: Element) {
  for (const [role, tag] of Object.entries(TAGS)) {
    for (const view of copy.querySelectorAll(`[role=${role}]`)) {
      const element = role === 'list' ? listOf(view) : document.createElement(tag);
      if (role === 'listitem') markOf(view)?.remove();
      element.append(...view.childNodes);
      view.replaceWith(element);
    }
  }
  // What else is between a table and its words, such as lines and what scrolls, would tear it apart.
  for (const table of copy.querySelectorAll('table')) table.replaceChildren(...table.querySelectorAll('tr'));
  for (const row of copy.querySelectorAll('tr')) row.replaceChildren(...row.querySelectorAll('th, td'));
  copy.querySelectorAll('th, td').forEach(keepOnLine);
}

/** They would run again, or can't be selected where they are. */
const LEFT_OUT = 'iframe, video, audio, [inert]';

/** What is selected, with the table or the list around it when it begins and ends within. */
function selectedIn(range: Range, common: Element): Node {
  let copy: DocumentFragment | Element = range.cloneContents();
  for (const left of copy.querySelectorAll(LEFT_OUT)) left.remove();
  const around = common.closest('[role=table], [role=list]');
  for (let at: Element | null = common; around?.contains(at); at = at!.parentElement) {
    const shell = at!.cloneNode(false) as Element;
    shell.append(copy);
    copy = shell;
  }
  return copy;
}

/** Everything on the page is selected by a key, also what an open dialog makes unreachable. */
function withinDialog(range: Range, dialog: Element | undefined): Range {
  if (!dialog || !range.intersectsNode(dialog) || dialog.contains(range.commonAncestorContainer)) return range;
  const within = document.createRange();
  within.selectNodeContents(dialog);
  return within;
}

const isSelectable = ({ parentElement }: Node) => userSelectOf(parentElement!) !== 'none';

/** A triple click selects up to where the next paragraph begins, which may be in another item or cell. */
function upToLastWord(range: Range): Range {
  if (range.endOffset > 0) return range;
  const words = document.createTreeWalker(range.commonAncestorContainer, NodeFilter.SHOW_TEXT);
  words.currentNode = range.endContainer;
  let last = words.previousNode();
  while (last && !isSelectable(last)) last = words.previousNode();
  if (!last || !range.intersectsNode(last)) return range;
  const shorter = range.cloneRange();
  shorter.setEnd(last, last.textContent!.length);
  return shorter;
}

/** The browser copies another selection in place of the person's, who keeps theirs. */
export const copyWithShape = () => {
  window.addEventListener('copy', ({ defaultPrevented }) => {
    const selection = getSelection();
    if (defaultPrevented || !selection?.rangeCount || document.activeElement?.matches('input, textarea, [contenteditable]')) return;
    const own = selection.getRangeAt(0);
    const dialog = [...document.querySelectorAll('dialog[open]')].at(-1);
    const range = upToLastWord(withinDialog(own, dialog));
    const common = range.commonAncestorContainer;
    if (!(common instanceof Element) || !range.cloneContents().querySelector(PARTS)) return;

    const copy = document.createElement('div');
    copy.ariaHidden = 'true';
    // As large as the window: what is clipped to nothing isn't copied.
    copy.style.cssText = 'position: fixed; inset: 0; opacity: 0; pointer-events: none; -webkit-user-select: text;';
    copy.append(selectedIn(range, common));
    (dialog ?? document.body).append(copy);
    giveTags(copy);
    selection.selectAllChildren(copy);
    setTimeout(() => {
      copy.remove();
      selection.removeAllRanges();
      selection.addRange(own);
    });
  });
};
