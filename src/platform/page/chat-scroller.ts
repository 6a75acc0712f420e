import type { ChatScrollViewProps, RowLayout } from '../chat-scroll-view';
import { readingPlace, topWithin, wayBackTo, type ReadingPlace } from './reading-place';

type Reports = Pick<ChatScrollViewProps, 'onLayout' | 'onContentSizeChange' | 'onContentInsetChange' | 'onScroll'>;

interface Wishes extends Reports {
  blank: () => number;
  /** The first child that may be kept in its place while something above it changes. */
  firstToKeep: number;
  keepsPressed?: boolean;
}

interface Parts {
  view: HTMLElement;
  content: HTMLElement;
  /** The last child of the content. It lies wherever the view shall end. */
  foot: HTMLElement;
}

interface Row {
  report: (layout: RowLayout) => void;
  y: number;
  height: number;
}

/** In milliseconds: so long after a movement it is noted what the view shows. */
const READ_AFTER = 100;

/**
 * Gives a browser's scrolling what a chat needs of it: room after the content, children that keep their place, and
 * word of every change before it can be seen. All of it happens between the browser's layout and its painting.
 */
export function createChatScroller() {
  let parts: Parts | null = null;
  let wishes!: Wishes;
  const rows = new Map<Element, Row>();
  const reported = { height: 0, width: 0, contentHeight: 0, inset: -1, offset: 0 };
  /** Where the view was at its last movement, and the children at the last change of the content. */
  const former = { offset: 0, tops: new Map<Element, number>() };
  /** Where the app left the view, or a change of a size did. */
  let ownOffset = 0;

  let reading: ReadingPlace | null = null;
  let readTimer: ReturnType<typeof setTimeout> | undefined;
  /** The width has changed and nothing has scrolled since: turned back, the phone shows again what it showed. */
  let isTurned = false;
  const noteReading = () => {
    if (isTurned) {
      clearTimeout(readTimer);
      readTimer = undefined;
      return;
    }
    // While a reply is written there may be no longer rest.
    readTimer ??= setTimeout(() => {
      readTimer = undefined;
      if (parts) reading = readingPlace(parts.view, parts.content);
    }, READ_AFTER);
  };

  /**
   * Another width sets everything anew, more than once when the screen is laid out differently, too. The browser's own
   * means don't reach that far.
   */
  const keepReading = ({ view }: Parts): boolean => {
    const way = reading && wayBackTo(reading, view);
    if (way === null) return false;
    if (Math.abs(way) >= 1) view.scrollTop += way;
    return true;
  };

  /** Safari leaves it to the page to keep in its place what is read while something above it changes. */
  const isAnchoring = !CSS.supports('overflow-anchor', 'auto');
  let anchor: { element: HTMLElement; top: number } | null = null;
  const noteAnchor = () => {
    if (!isAnchoring || !parts) return;
    const { view, content, foot } = parts;
    const found = readingPlace(view, content)?.element;
    const element = found instanceof HTMLElement ? found : found?.closest('div');
    const top = element && element !== foot ? topWithin(element, content) : null;
    anchor = element && top !== null ? { element, top } : null;
  };
  const keepAnchor = ({ view, content }: Parts) => {
    const { scrollTop } = view;
    const top = anchor && topWithin(anchor.element, content);
    if (top === null || top === anchor!.top || scrollTop === 0) return;
    // Where the content has become too short for the former offset, the browser has already moved the view.
    const isCut = scrollTop < former.offset && scrollTop + view.clientHeight >= view.scrollHeight - 1;
    view.scrollTop = (isCut ? former.offset : scrollTop) + top - anchor!.top;
  };

  const observer = new ResizeObserver(() => parts && settle(parts));
  /** Browsers look for what is pressed in a page that has changed, and which nobody has seen yet. */
  const changes = new MutationObserver(() => parts && isStale(parts) && settle(parts));
  let hearsChanges = false;
  const hearChanges = () => {
    const isWanted = parts !== null && wishes.keepsPressed === true;
    if (isWanted === hearsChanges) return;
    hearsChanges = isWanted;
    if (isWanted) changes.observe(parts!.content, { subtree: true, childList: true, characterData: true });
    else changes.disconnect();
  };

  const makeRoom = ({ content, foot }: Parts, atLeast = 0) => {
    foot.style.top = `${Math.max(content.offsetHeight + wishes.blank(), atLeast) - 1}px`;
  };

  const childrenOf = ({ content, foot }: Parts) =>
    (Array.from(content.children) as HTMLElement[]).filter((child) => child !== foot);

  /**
   * Keeps the first visible child where it was on the screen. The browser does that by itself, except at the very top
   * and for a child further down.
   */
  const keepPlace = (all: Parts) => {
    const { scrollTop } = all.view;
    if (scrollTop !== former.offset && scrollTop !== 0) return;
    const known = childrenOf(all).slice(wishes.firstToKeep).filter((child) => former.tops.has(child));
    const topOf = (child: HTMLElement) => former.tops.get(child)!;
    const kept = known.find((child) => topOf(child) + child.offsetHeight > former.offset) ?? known.at(-1);
    const moved = kept ? kept.offsetTop - topOf(kept) : 0;
    if (moved !== 0) all.view.scrollTop += moved;
  };

  const reportOffset = ({ view }: Parts) => {
    if (view.scrollTop === reported.offset) return;
    reported.offset = view.scrollTop;
    wishes.onScroll(reported.offset);
  };

  const reportInset = () => {
    const inset = wishes.blank();
    if (inset === reported.inset) return;
    reported.inset = inset;
    wishes.onContentInsetChange({ bottom: inset });
  };

  const reportRows = () => {
    for (const [element, row] of rows) {
      const { offsetTop: y, offsetHeight: height } = element as HTMLElement;
      if (y === row.y && height === row.height) continue;
      Object.assign(row, { y, height });
      row.report({ y, height });
    }
  };

  /** Whether the browser has laid the view out anew, and may have moved it, since the last settling. */
  const isStale = ({ view, content }: Parts) =>
    view.offsetHeight !== reported.height ||
    content.offsetWidth !== reported.width ||
    content.offsetHeight !== reported.contentHeight;

  const settle = (all: Parts) => {
    const { view, content } = all;
    // At first with the room there was before, so that nothing slips while the new room is not known.
    makeRoom(all, view.scrollTop + view.clientHeight);
    const isNewWidth = reported.width > 0 && content.offsetWidth !== reported.width;
    if (isNewWidth && keepReading(all)) {
      isTurned = true;
      // Else the offset of the former width would lie beyond the end of shorter content, and count as gone astray.
      if (content.offsetHeight < reported.contentHeight) reportOffset(all);
    } else {
      keepAnchor(all);
      keepPlace(all);
    }
    if (view.offsetHeight !== reported.height) {
      reported.height = view.offsetHeight;
      wishes.onLayout(reported.height);
    }
    reportInset();
    reportRows();
    const { offsetWidth: width, offsetHeight: height } = content;
    if (width !== reported.width || height !== reported.contentHeight) {
      Object.assign(reported, { width, contentHeight: height });
      wishes.onContentSizeChange(width, height);
    }
    makeRoom(all);
    // Only now does the new offset make sense: it may lie beyond the former end.
    reportOffset(all);
    ownOffset = view.scrollTop;
    former.offset = ownOffset;
    former.tops = new Map(childrenOf(all).map((child) => [child, child.offsetTop]));
    noteAnchor();
    noteReading();
  };

  return {
    /** Takes what the view's owner wants now. */
    take(next: Wishes) {
      wishes = next;
      hearChanges();
    },
    /** The app has scrolled the view. */
    moved() {
      if (!parts) return;
      ownOffset = parts.view.scrollTop;
      isTurned = false;
      noteAnchor();
    },
    /** Whether the view is where the app or a change of a size has moved it, not a person. */
    isOwnMove: () => parts !== null && (isStale(parts) || parts.view.scrollTop === ownOffset),
    /** The room after the content has changed. */
    blankChanged() {
      if (!parts) return;
      const wasOwn = parts.view.scrollTop === ownOffset;
      makeRoom(parts);
      if (wasOwn) ownOffset = parts.view.scrollTop;
      reportInset();
    },
    scrolled() {
      if (!parts) return;
      if (isStale(parts)) {
        settle(parts);
        return;
      }
      former.offset = parts.view.scrollTop;
      if (former.offset !== ownOffset) isTurned = false;
      reportOffset(parts);
      noteAnchor();
      noteReading();
    },
    watchRow(element: Element, report: Row['report']) {
      rows.set(element, { report, y: Number.NaN, height: Number.NaN });
      observer.observe(element);
      return () => {
        rows.delete(element);
        observer.unobserve(element);
      };
    },
    watch(next: Parts) {
      parts = next;
      hearChanges();
      observer.observe(next.view);
      // With its padding, which may change by itself.
      observer.observe(next.content, { box: 'border-box' });
      return () => {
        parts = null;
        clearTimeout(readTimer);
        observer.disconnect();
        hearChanges();
      };
    },
  };
}
