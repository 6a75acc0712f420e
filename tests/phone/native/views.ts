/*
 * Keeps the tree behind nativeFabricUIManager in two layers: nodes are the versions that React
 * creates and clones, and a view is the one lasting object that its versions share. New versions
 * have no effect on the screen until completeRoot mounts them, which carries props and children
 * over from the nodes to their views. Measuring, commands and events work on the views, whichever
 * version's handle was given.
 */
import type { Frame, Host, Node, Props, View } from './types';
import { NOWHERE } from './view-tree';

const PRIORITY = {
  unstable_DefaultEventPriority: 32,
  unstable_DiscreteEventPriority: 2,
  unstable_ContinuousEventPriority: 8,
  unstable_IdleEventPriority: 268435456,
};

/** A value that is null takes the prop away. */
function changed(props: Props, changes: Props): Props {
  // Copied, as several versions may share one props object. {a: 1, b: 2} changed by {a: null, c:
  // 3} gives {b: 2, c: 3}, while the old version keeps its a.
  const merged = { ...props };
  for (const name in changes) {
    if (changes[name] === null || changes[name] === undefined) delete merged[name];
    else merged[name] = changes[name];
  }
  return merged;
}

/** The screen as React sees it: for each change React hands over the whole tree, in which what stays is the same node. */
export function createViews(host: Host) {
  const { nodes } = host;
  /** The app has one surface, which fills the screen. */
  const root: View = { tag: 1, name: 'RootView', instance: null, props: {}, children: [] };
  const rootHandle = {};
  nodes.set(rootHandle, { view: root, props: {}, children: [], handle: rootHandle });
  const shown = new Map<View, Node>();
  let dispatch: ((instance: unknown, type: string, payload: Props) => void) | undefined;

  const nodeOf = (handle: object) => nodes.get(handle)!;

  function createNode(view: View, props: Props, children: Node[]): object {
    // A fresh object serves as the key. The node refers to it too, but a WeakMap still lets both
    // go once nothing else holds the handle.
    const handle = {};
    nodes.set(handle, { view, props, children, handle });
    return handle;
  }

  function cloneNode(handle: object, changes?: Props, children?: Node[]): object {
    const node = nodeOf(handle);
    // Without new children the clone shares the old node's array. So appendChild belongs only on
    // nodes with an array of their own, from createNode or from a clone with new children;
    // elsewhere it would change the old version too.
    return createNode(node.view, changes ? changed(node.props, changes) : node.props, children ?? node.children);
  }

  function mount(node: Node, parent: View): View {
    const { view } = node;
    view.parent = parent;
    view.props = node.props;
    view.children = node.children.map((child) => mount(child, view));
    shown.set(view, node);
    return view;
  }

  function frameOf(view: View): Frame {
    // Layout comes first, so that the frame fits the tree as it is now. A view that still has none
    // counts as empty, at 0, 0.
    host.layOut();
    return view.frame ?? NOWHERE;
  }

  const measure = (handle: object, answer: (...frame: number[]) => void) => {
    const { x, y, width, height, pageX, pageY } = frameOf(nodeOf(handle).view);
    answer(x, y, width, height, pageX, pageY);
  };

  const fabric = {
    ...PRIORITY,
    unstable_getCurrentEventPriority: () => host.priority(),
    registerEventHandler: (handler: typeof dispatch) => void (dispatch = handler),
    // Props that are null from the start are left out. The view itself gets its props only when it
    // is mounted.
    createNode: (tag: number, name: string, _root: number, props: Props, instance: unknown) =>
      createNode({ tag, name, instance, props: {}, children: [] }, changed({}, props), []),
    cloneNodeWithNewChildren: (handle: object) => cloneNode(handle, undefined, []),
    cloneNodeWithNewProps: (handle: object, changes: Props) => cloneNode(handle, changes),
    cloneNodeWithNewChildrenAndProps: (handle: object, changes: Props) => cloneNode(handle, changes, []),
    appendChild: (parent: object, child: object) => void nodeOf(parent).children.push(nodeOf(child)),
    createChildSet: (): object[] => [],
    appendChildToSet: (set: object[], child: object) => void set.push(child),
    completeRoot(_root: number, set: object[]) {
      // Emptied first, so that a view which isn't in the new set no longer counts as shown. The
      // host hears of the drawing only after the whole tree stands.
      shown.clear();
      root.children = set.map((child) => mount(nodeOf(child), root));
      host.drawn();
    },
    dispatchCommand: (handle: object, name: string, args: unknown[]) => host.command(nodeOf(handle).view, name, args),
    findShadowNodeByTag_DEPRECATED: (tag: number) => [...shown.values()].find(({ view }) => view.tag === tag)?.handle ?? null,
    measure,
    measureInWindow: (handle: object, answer: (...frame: number[]) => void) =>
      measure(handle, (_x, _y, width, height, pageX, pageY) => answer(pageX!, pageY!, width!, height!)),
    setIsJSResponder() {},
    sendAccessibilityEvent() {},
    configureNextLayoutAnimation() {},
  };

  return {
    fabric,
    nodeOf,
    root,
    rootHandle,
    frameOf,
    // The root never goes through mount, so it isn't in the map.
    isShown: (view: View) => view === root || shown.has(view),
    /** Tells React of an event. */
    send: (view: View, type: string, payload: Props) => dispatch?.(view.instance, type, { target: view.tag, ...payload }),
  };
}

export type Views = ReturnType<typeof createViews>;
