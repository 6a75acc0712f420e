const LEVEL = /mso-list:[^;]*\blevel(\d+)/;

/**
 * A word processor writes the items of a list as paragraphs, with their signs as words and their depth in a style. Moves
 * one into the list before it, or begins one.
 */
export function toItem(paragraph: HTMLElement): void {
  const depth = Number(LEVEL.exec(paragraph.getAttribute('style') ?? '')?.[1]);
  if (!depth) return;
  const page = paragraph.ownerDocument;
  const sign = paragraph.querySelector('[style*="mso-list:Ignore" i]');
  const number = /^\s*(\w+)[.)]/.exec(sign?.textContent ?? '')?.[1];
  sign?.remove();

  const before = paragraph.previousElementSibling;
  let list = before?.matches('[data-listed]') ? before : null;
  for (let level = 1; list && level < depth; level++) {
    const item: Element = list.lastElementChild!;
    list = item.querySelector(':scope > [data-listed]') ?? item.appendChild(createList(page, number));
  }
  if (!list) paragraph.before((list = createList(page, number)));
  const item = page.createElement('li');
  item.append(...paragraph.childNodes);
  list.append(item);
  paragraph.remove();
}

function createList(page: Document, number: string | undefined): HTMLElement {
  const list = page.createElement(number ? 'ol' : 'ul');
  list.dataset.listed = '';
  if (Number(number) > 1) list.setAttribute('start', number!);
  return list;
}
