/*
 * Computes where each view stands by building a Yoga tree that mirrors the view tree, laying it
 * out at screen size and writing the results back as frames. The STYLES table, filled once when
 * the module loads, turns style names into calls on Yoga nodes. build applies it and gives texts
 * and fields a measure function in place of child nodes. layOut then walks the views from the
 * root, adding up page positions, and frees the Yoga nodes before it returns.
 */
import Yoga, { type Node as YogaNode } from 'yoga-layout';

import { SCREEN } from '../native/screen-size';
import type { Props, View } from '../native/types';
import { isField, isText, isWindow, wordsOf } from '../native/view-tree';

type Length = number | `${number}%`;

const config = Yoga.Config.create();
// With web defaults off, nodes start as columns that don't shrink, which is what React Native's
// styles assume.
config.setUseWebDefaults(false);

/**
 * The endings of style names. The empty one stands for the bare style, so the loop below makes
 * `margin`, `marginLeft` and so on from one list.
 */
const EDGES = {
  '': Yoga.EDGE_ALL,
  Left: Yoga.EDGE_LEFT,
  Right: Yoga.EDGE_RIGHT,
  Top: Yoga.EDGE_TOP,
  Bottom: Yoga.EDGE_BOTTOM,
  Start: Yoga.EDGE_START,
  End: Yoga.EDGE_END,
  Horizontal: Yoga.EDGE_HORIZONTAL,
  Vertical: Yoga.EDGE_VERTICAL,
};

/** Styles whose value is one of some words. */
const CHOICES: Record<string, [set: keyof YogaNode, prefix: string]> = {
  display: ['setDisplay', 'DISPLAY'],
  flexDirection: ['setFlexDirection', 'FLEX_DIRECTION'],
  justifyContent: ['setJustifyContent', 'JUSTIFY'],
  alignItems: ['setAlignItems', 'ALIGN'],
  alignSelf: ['setAlignSelf', 'ALIGN'],
  alignContent: ['setAlignContent', 'ALIGN'],
  flexWrap: ['setFlexWrap', 'WRAP'],
  position: ['setPositionType', 'POSITION_TYPE'],
  overflow: ['setOverflow', 'OVERFLOW'],
};

/** Styles that Yoga takes as they are. */
const PLAIN: Record<string, keyof YogaNode> = {
  width: 'setWidth',
  height: 'setHeight',
  minWidth: 'setMinWidth',
  minHeight: 'setMinHeight',
  maxWidth: 'setMaxWidth',
  maxHeight: 'setMaxHeight',
  flex: 'setFlex',
  flexGrow: 'setFlexGrow',
  flexShrink: 'setFlexShrink',
  flexBasis: 'setFlexBasis',
  aspectRatio: 'setAspectRatio',
};

const GAPS = { gap: Yoga.GUTTER_ALL, rowGap: Yoga.GUTTER_ROW, columnGap: Yoga.GUTTER_COLUMN };

/**
 * Numbers and percentages pass, such as 12 or '50%'. Other values leave the node as it was.
 */
const isLength = (value: unknown): value is Length => typeof value === 'number' || (typeof value === 'string' && value.endsWith('%'));

/** Yoga's name of a style's word. */
function constant(prefix: string, word: string): number | undefined {
  // `space-between` with the prefix JUSTIFY becomes JUSTIFY_SPACE_BETWEEN, and `nowrap` with WRAP
  // becomes WRAP_NO_WRAP. A word that Yoga lacks gives undefined, and the style is then passed
  // over.
  const name = (word === 'nowrap' ? 'no-wrap' : word).replaceAll('-', '_').toUpperCase();
  return (Yoga as unknown as Record<string, number>)[`${prefix}_${name}`];
}

type Apply = (node: YogaNode, value: any) => void;

/** What each style does to a node. All else that a view has is passed over at once, as there are thousands for each drawing. */
const STYLES = new Map<string, Apply>();
const whenLength =
  (apply: Apply): Apply =>
  (node, value) =>
    void (isLength(value) && apply(node, value));
const call = (node: YogaNode, set: keyof YogaNode, value: unknown) => (node[set] as (value: unknown) => void)(value);

for (const [name, [set, prefix]] of Object.entries(CHOICES)) {
  STYLES.set(name, (node, word) => {
    const choice = word && constant(prefix, word);
    if (choice !== undefined) call(node, set, choice);
  });
}
for (const [name, set] of Object.entries(PLAIN)) STYLES.set(name, whenLength((node, value) => call(node, set, value)));
for (const [name, gutter] of Object.entries(GAPS)) STYLES.set(name, whenLength((node, value) => node.setGap(gutter, value)));
for (const [edge, which] of Object.entries(EDGES)) {
  // Margins alone also take 'auto', so they can't go through whenLength.
  STYLES.set(`margin${edge}`, (node, value) => void ((isLength(value) || value === 'auto') && node.setMargin(which, value)));
  STYLES.set(`padding${edge}`, whenLength((node, value) => node.setPadding(which, value)));
  STYLES.set(`border${edge}Width`, whenLength((node, value) => node.setBorder(which, value)));
  // Positions have no prefix: `Left` becomes the style `left`, and the empty ending becomes
  // `inset`.
  STYLES.set(edge ? edge.toLowerCase() : 'inset', whenLength((node, value) => node.setPosition(which, value)));
}

function applyStyle(node: YogaNode, style: Props): void {
  for (const name in style) STYLES.get(name)?.(node, style[name]);
}

/**
 * Nested text inherits its parent's size unless it has its own. The largest size found sets the
 * measure for the whole text: a 14 with a 20 inside it counts as 20.
 */
const largestFont = ({ props, children }: View, inherited = 14): number => {
  const own = props.fontSize ?? inherited;
  return Math.max(own, ...children.map((child) => largestFont(child, own)));
};

/** Words take about half their height in width. */
function measureWords(node: YogaNode, view: View): void {
  const size = largestFont(view);
  const lineHeight = view.props.lineHeight ?? size * 1.2;
  // At size 14 a line of 20 characters is 20 × 14 × 0.5 = 140 wide.
  const lines = (isField(view) ? (view.text ?? '') : wordsOf(view)).split('\n').map((line) => line.length * size * 0.5);
  node.setMeasureFunc((width, mode) => {
    // The room is at least 1, so that the division below never has a zero under it.
    const room = mode === Yoga.MEASURE_MODE_UNDEFINED ? Infinity : Math.max(width, 1);
    const count = lines.reduce((sum, line) => sum + Math.max(1, Math.ceil(line / room)), 0);
    return { width: Math.min(Math.max(...lines), room), height: Math.min(count, view.props.numberOfLines || Infinity) * lineHeight };
  });
}

function build(view: View, nodes: Map<View, YogaNode>): YogaNode {
  const node = Yoga.Node.create(config);
  nodes.set(view, node);
  // Animated values come last, so they win over what React gave.
  applyStyle(node, { ...view.props, ...view.animated });
  if (/ScrollView$/.test(view.name)) {
    node.setOverflow(Yoga.OVERFLOW_SCROLL);
    if (view.props.horizontal || /Horizontal/.test(view.name)) node.setFlexDirection(Yoga.FLEX_DIRECTION_ROW);
  }
  // This follows applyStyle so that a window covers the screen whatever its style says. Being
  // absolute, it takes no room from its siblings.
  if (isWindow(view)) {
    node.setPositionType(Yoga.POSITION_TYPE_ABSOLUTE);
    node.setWidth(SCREEN.width);
    node.setHeight(SCREEN.height);
  }
  // Yoga allows a measure function only on a node without children, so what lies inside a text
  // gets no node, and layOut gives it no frame.
  if (isText(view) || isField(view)) measureWords(node, view);
  else view.children.forEach((child, place) => node.insertChild(build(child, nodes), place));
  return node;
}

/** How far a view's style moves it from its place. */
function shiftOf({ props, animated }: View, width: number, height: number) {
  const along = (axis: string, size: number) => {
    // An animated transform replaces the one from React and isn't added to it.
    const steps: Props[] = (animated ?? props).transform ?? props.transform ?? [];
    const lengths = steps.flatMap((step) => step[`translate${axis}`] ?? []);
    // Percentages refer to the view's own size: '50%' of a width of 200 moves it by 100.
    return lengths.reduce((sum, length) => sum + (typeof length === 'number' ? length : (parseFloat(length) * size) / 100), 0);
  };
  return { x: along('X', width), y: along('Y', height) };
}

/** Gives each view its frame, as the layout engine of React Native does, and tells whose has changed. */
export function layOut(root: View): View[] {
  const nodes = new Map<View, YogaNode>();
  const top = build(root, nodes);
  top.setWidth(SCREEN.width);
  top.setHeight(SCREEN.height);
  top.calculateLayout(SCREEN.width, SCREEN.height, Yoga.DIRECTION_LTR);

  const moved: View[] = [];
  const place = (view: View, pageX: number, pageY: number) => {
    const node = nodes.get(view);
    if (!node) return;
    const { left: x, top: y, width, height } = node.getComputedLayout();
    const shift = shiftOf(view, width, height);
    const { frame } = view;
    // x and y are the place within the parent without the shift. The page position includes it and
    // is passed on, so children move along with a shifted parent.
    view.frame = { x, y, width, height, pageX: pageX + x + shift.x, pageY: pageY + y + shift.y };
    // A view without an earlier frame counts as changed. One that only its transform has moved
    // does not, though its page position is new.
    if (frame?.x !== x || frame.y !== y || frame.width !== width || frame.height !== height) moved.push(view);
    for (const child of view.children) place(child, view.frame.pageX, view.frame.pageY);
  };
  place(root, 0, 0);
  // Yoga's nodes aren't garbage collected, so they are freed by hand, and only after all frames
  // have been read.
  top.freeRecursive();
  return moved;
}
