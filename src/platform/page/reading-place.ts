/** What a person reads in a scrolling view, and how far below the view's top it begins. */
export interface ReadingPlace {
  element: Element;
  top: number;
}

const topOf = (element: Element) => element.getBoundingClientRect().top;

/** The first thing that begins within the view: a paragraph rather than the whole reply that it stands in. */
export function readingPlace(view: Element, content: Element): ReadingPlace | null {
  const { top, bottom } = view.getBoundingClientRect();
  const find = (parent: Element): Element | null => {
    for (const child of parent.children) {
      const rect = child.getBoundingClientRect();
      if (rect.height === 0 || rect.bottom <= top) continue;
      if (rect.top >= bottom) return null;
      if (rect.top >= top) return child;
      const inside = find(child);
      if (inside) return inside;
    }
    return null;
  };
  const element = find(content);
  return element && { element, top: topOf(element) - top };
}

/** How far the view has to scroll for that to be where it was. Null when it is gone. */
export const wayBackTo = ({ element, top }: ReadingPlace, view: Element) =>
  element.isConnected ? topOf(element) - topOf(view) - top : null;

/** How far below the top of the content something is laid out, wherever a movement shows it. Null when it is gone. */
export function topWithin(element: HTMLElement, content: Element): number | null {
  let top = 0;
  for (let at: Element | null = element; at !== content; at = at.offsetParent) {
    if (!(at instanceof HTMLElement)) return null;
    top += at.offsetTop;
  }
  return top;
}
