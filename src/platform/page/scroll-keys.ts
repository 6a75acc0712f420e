import { FIELDS } from './controls';

const DIALOG = 'dialog, [role=dialog]';
const PAGE_KEYS = ['PageDown', 'PageUp'];
const KEYS = [...PAGE_KEYS, 'ArrowDown', 'ArrowUp', 'Home', 'End', ' '];
/** They do something else with such keys. */
const TAKES_KEYS = `${FIELDS}, [role=slider]`;

/** What a wheel would scroll there. */
function scrollerOver(element: Element | null): HTMLElement | null {
  if (!(element instanceof HTMLElement)) return null;
  const scrolls = element.scrollHeight > element.clientHeight && /auto|scroll/.test(getComputedStyle(element).overflowY);
  return scrolls ? element : scrollerOver(element.parentElement);
}

/** A browser scrolls what is around the focus. A dialog and its bar have it beside what scrolls. */
export function scrollByKey({ key }: KeyboardEvent, cover: Element | undefined): void {
  const focused = document.activeElement;
  // What was scrolled may have gone, and the focus with it.
  const isLost = focused === document.body;
  const dialog = isLost ? cover : focused?.closest(DIALOG);
  const keys = isLost || focused === dialog ? KEYS : PAGE_KEYS;
  if (!dialog || !keys.includes(key) || focused?.matches(TAKES_KEYS) || scrollerOver(focused)) return;
  const { x, y, width, height } = dialog.getBoundingClientRect();
  const scrollers = document.elementsFromPoint(x + width / 2, y + height / 2).map(scrollerOver);
  const scroller = scrollers.find((found) => found && dialog.contains(found));
  if (!scroller) return;
  if (!scroller.hasAttribute('tabindex')) scroller.tabIndex = -1;
  scroller.style.outline = 'none';
  scroller.focus({ preventScroll: true });
}
