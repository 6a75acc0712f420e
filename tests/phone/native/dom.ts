/*
 * Answers the questions of a document tree from the tree of views. Handles are resolved to views
 * first, with a number leading to the root, and positions are then worked out from parents,
 * children and frames. Views that are no longer shown count as disconnected and have no parent.
 */
import type { View } from './types';
import { wordsOf } from './view-tree';
import type { Views } from './views';

/**
 * Bits as in the DOM's `compareDocumentPosition`, so they can be combined.
 */
const DISCONNECTED = 1;
const PRECEDING = 2;
const FOLLOWING = 4;
const CONTAINS = 8;
const CONTAINED_BY = 16;

/** The way to a view from the top of the screen. */
function wayTo(view: View): View[] {
  return [...(view.parent ? wayTo(view.parent) : []), view];
}

function comparePositions(one: View, other: View): number {
  if (one === other) return 0;
  const way = wayTo(one);
  const otherWay = wayTo(other);
  // The first depth at which the ways part. For root, a, b against root, a, c it is 2, and the
  // order among a's children decides. With no fork, `other` lies within `one`, which gives 16 | 4
  // = 20.
  const fork = way.findIndex((view, depth) => view !== otherWay[depth]);
  if (fork < 0) return CONTAINED_BY | FOLLOWING;
  if (fork >= otherWay.length) return CONTAINS | PRECEDING;
  // Both views are shown and so share the root: the fork is at least 1, and there is a common
  // parent.
  const among = way[fork - 1]!.children;
  return among.indexOf(way[fork]!) < among.indexOf(otherWay[fork]!) ? FOLLOWING : PRECEDING;
}

/** The screen as a document, as React Native offers it to the references of views. A number stands for the document. */
export function createDom({ fabric, frameOf, isShown, nodeOf, root, rootHandle }: Views) {
  const viewOf = (handle: object | number) => (typeof handle === 'number' ? root : nodeOf(handle).view);
  const rectangle = (handle: object) => {
    const { pageX, pageY, width, height } = frameOf(viewOf(handle));
    return [pageX, pageY, width, height];
  };
  const size = (handle: object) => rectangle(handle).slice(2);

  return {
    getChildNodes: (handle: object | number) => (typeof handle === 'number' ? [root] : viewOf(handle).children).map(({ instance }) => instance),
    getParentNode(handle: object | number) {
      if (typeof handle === 'number') return undefined;
      const view = viewOf(handle);
      // The root's parent is the document, which is given as a number.
      return view === root ? root.tag : isShown(view) ? view.parent?.instance : undefined;
    },
    compareDocumentPosition(handle: object | number, other: object | number) {
      const both = [viewOf(handle), viewOf(other)] as const;
      return both.every(isShown) ? comparePositions(...both) : DISCONNECTED;
    },
    isConnected: (handle: object | number) => isShown(viewOf(handle)),
    getBoundingClientRect: rectangle,
    getInnerSize: size,
    getScrollSize: size,
    getScrollPosition: () => [0, 0],
    getBorderWidth: () => [0, 0, 0, 0],
    getTagName: (handle: object) => `RN:${viewOf(handle).name}`,
    getTextContent: (handle: object) => wordsOf(viewOf(handle)),
    measure: fabric.measure,
    measureInWindow: fabric.measureInWindow,
    linkRootNode(_tag: number, instance: unknown) {
      root.instance = instance;
      return rootHandle;
    },
  };
}
