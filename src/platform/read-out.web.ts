import type * as phone from './read-out';

/** Screen readers only follow what has been in the page for a moment. */
const KNOWN_MS = 150;
/** They have taken the words by then, and nobody shall come upon them a second time. */
const TAKEN_MS = 1500;

const UNSEEN = 'position: fixed; width: 1px; height: 1px; overflow: hidden; clip-path: inset(50%); pointer-events: none;';
const UNREAD = '[aria-hidden=true], button, iframe';

const wantsReading = (node: Node) =>
  node instanceof Element && node.matches(UNREAD) ? NodeFilter.FILTER_REJECT : NodeFilter.FILTER_ACCEPT;

/** Each text on a line of its own. */
function wordsIn(view: Element): string {
  const walk = document.createTreeWalker(view, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT, wantsReading);
  let words = '';
  let last: Element | null | undefined;
  while (walk.nextNode()) {
    const node = walk.currentNode;
    if (!(node instanceof Text)) continue;
    const text = node.parentElement?.closest(':not(span, a)');
    words += text === last ? node.data : `\n${node.data}`;
    last = text;
  }
  return words.trim();
}

export const sayAloud = ((words) => {
  const host = document.createElement('div');
  host.style.cssText = UNSEEN;
  // Nothing that looks for words in the page finds them here.
  const region = host.attachShadow({ mode: 'closed' }).appendChild(document.createElement('div'));
  region.ariaLive = 'polite';
  document.body.append(host);
  setTimeout(() => (region.textContent = words), KNOWN_MS);
  setTimeout(() => host.remove(), TAKEN_MS);
}) satisfies typeof phone.sayAloud;

export const readOut = ((view) => {
  if (view instanceof HTMLElement && !view.closest('[inert], [aria-hidden=true]')) sayAloud(wordsIn(view));
}) satisfies typeof phone.readOut;
