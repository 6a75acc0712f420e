import { Fragment, isValidElement, type JSXElementConstructor, type ReactNode } from 'react';
import type { ViewStyle } from 'react-native';

import type { Modifiers } from './modifiers';
import type { Layer } from './parse-modifiers';
import type { Axis } from './place';

type Kind = JSXElementConstructor<never> | string;

interface FlexRegistry {
  /** Take the spare space along their parent's axis. */
  spacer: Set<Kind>;
  /** Fill their parent both ways when their props pass the test. */
  fills: Map<Kind, (props: Record<string, unknown>) => boolean>;
  /** Lay their children out along an axis. Whether they grow is found inside them. */
  containers: Map<Kind, Axis>;
}

/** What stacks know of other components. Each component's own file enters it here. */
export const FLEX: FlexRegistry = { spacer: new Set(), fills: new Map(), containers: new Map() };

/** Whether a component wants the spare width or height of its parent. */
export interface Grow {
  width: boolean;
  height: boolean;
}

export const NO_GROW: Grow = { width: false, height: false };
export const GROW_WIDTH: Grow = { width: true, height: false };
export const GROW_BOTH: Grow = { width: true, height: true };

function frameGrow(modifiers: Modifiers | undefined) {
  const grow = { width: false, height: false, fixedWidth: false, fixedHeight: false };
  for (const modifier of modifiers ?? []) {
    if (!modifier || modifier.$type !== 'frame') continue;
    if (modifier.width !== undefined) grow.fixedWidth = true;
    if (modifier.height !== undefined) grow.fixedHeight = true;
    if (modifier.maxWidth === Infinity) grow.width = true;
    if (modifier.maxHeight === Infinity) grow.height = true;
  }
  return grow;
}

/** Whether anything in a tree of children wants to grow, and with it the stack that holds them. */
export function flexOf(children: ReactNode, axis: Axis, registry = FLEX, depth = 3): Grow {
  const found = { width: false, height: false };
  const visit = (node: ReactNode, along: Axis, left: number) => {
    if (left < 0 || (found.width && found.height)) return;
    if (Array.isArray(node)) {
      for (const item of node as ReactNode[]) visit(item, along, left);
      return;
    }
    if (!isValidElement<{ children?: ReactNode; modifiers?: Modifiers }>(node)) return;
    const { type, props } = node;
    if (type === Fragment) {
      visit(props.children, along, left);
      return;
    }
    const own = frameGrow(props.modifiers);
    const isSpacer = registry.spacer.has(type as Kind);
    const fills = registry.fills.get(type as Kind)?.(props as Record<string, unknown>) ?? false;
    const grows = {
      width: own.width || fills || (isSpacer && (along === 'horizontal' || along === 'none')),
      height: own.height || fills || (isSpacer && (along === 'vertical' || along === 'none')),
    };
    if (grows.width && !own.fixedWidth) found.width = true;
    if (grows.height && !own.fixedHeight) found.height = true;
    const inner = registry.containers.get(type as Kind);
    if (inner && !(own.fixedWidth && own.fixedHeight)) visit(props.children, inner, left - 1);
  };
  visit(children, axis, depth);
  return found;
}

/** The same few records again and again, so that views find their styles unchanged. */
const ALONG = { flexGrow: 1, flexShrink: 1, flexBasis: 0, minWidth: 0 } satisfies ViewStyle;
const DOWN = { flexGrow: 1, flexShrink: 1, minHeight: 0 } satisfies ViewStyle;
const ACROSS = { alignSelf: 'stretch' } satisfies ViewStyle;
const ALONG_AND_ACROSS = { ...ALONG, ...ACROSS };
const DOWN_AND_ACROSS = { ...DOWN, ...ACROSS };

/** How a box grows in a parent that lays out along an axis. */
export function growStyle({ width, height }: Grow, axis: Axis): ViewStyle | undefined {
  if (!width && !height) return undefined;
  if (axis === 'horizontal') return width && height ? ALONG_AND_ACROSS : width ? ALONG : ACROSS;
  return width && height ? DOWN_AND_ACROSS : width ? ACROSS : DOWN;
}

type Side = 'flex-start' | 'center' | 'flex-end';

/** Where a frame puts its content: "leading", "topTrailing", "center" and so on. */
export function frameAlignment(alignment: string): Record<'alignItems' | 'justifyContent', Side> {
  const name = alignment.toLowerCase();
  return {
    alignItems: name.includes('leading') ? 'flex-start' : name.includes('trailing') ? 'flex-end' : 'center',
    justifyContent: name.startsWith('top') ? 'flex-start' : name.startsWith('bottom') ? 'flex-end' : 'center',
  };
}

/** A frame that spans the parent's width, seen from its content: where it would put that, if it left room beside it. */
export function spanningFrame(layers: readonly Layer[]): Side | undefined {
  for (const { style, growWidth, alignment, holds } of layers) {
    if (growWidth) return frameAlignment(alignment ?? 'center').alignItems;
    // A ground or an edge shows how wide the content is.
    if (style.width !== undefined || holds.has('background') || holds.has('clip')) return undefined;
  }
  return undefined;
}
