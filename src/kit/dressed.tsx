/*
 * Turns parsed modifiers into nested boxes around a component. The content is drawn by a function
 * that receives its style, inside the environment the modifiers change; layers are then wrapped
 * around it from the inside out. Only the outermost box meets the real parent, so it alone follows
 * the parent's axis, may shrink, and carries the label, tap and appear handling. With no layer and
 * nothing to attach, the content gets those layout styles directly.
 */
import type { ReactElement, ReactNode } from 'react';
import { Pressable, View, type StyleProp, type ViewStyle } from 'react-native';

import { useOnAppear } from './on-appear';
import { EnvProvider } from './environment';
import { frameAlignment, growStyle, NO_GROW, type Grow } from './flex';
import type { Layer, ParsedModifiers } from './parse-modifiers';
import { useAxis } from './place';

interface DressedProps {
  parsed: ParsedModifiers;
  grow?: Grow;
  /** Gives way in a row that is short of room. */
  shrinks?: boolean;
  /** The content says its accessibility label itself. */
  named?: boolean;
  /** Is given the style of the content's own box. */
  children: (style: StyleProp<ViewStyle>) => ReactNode;
}

/**
 * The minimum width of 0 lets the box become narrower than its content.
 */
const SHRINKS: ViewStyle = { flexShrink: 1, minWidth: 0 };
/** In a column whose children are not stretched, browsers would let a long line run out of it. */
const FITS: ViewStyle = { maxWidth: '100%' };
const STAYS: ViewStyle = { flexShrink: 0 };
/**
 * An empty layer, used when there is something to attach but no box to attach it to.
 */
const PLAIN_LAYER: Layer = { style: {}, holds: new Set() };
const AT_START: ViewStyle = { alignItems: 'flex-start' };

/** Puts the boxes around a component that its modifiers ask for, and has it grow and shrink with its parent. */
export function Dressed({ parsed, grow = NO_GROW, shrinks = false, named = false, children }: DressedProps) {
  const axis = useAxis();
  const { env, a11y, onTap, onAppear, fixed = false } = parsed;
  // Dropped when the content names itself, so that the label isn't given twice.
  const label = named ? undefined : a11y.label;
  const needsView = onTap !== undefined || onAppear !== undefined || label !== undefined || a11y.hidden === true;
  const layers = parsed.layers.length === 0 && needsView ? [PLAIN_LAYER] : parsed.layers;
  // Shrinking matters only along a row, and a fixed size rules it out.
  const mayShrink = shrinks && axis === 'horizontal' && !fixed;

  if (layers.length === 0) {
    const style = [mayShrink ? SHRINKS : axis !== 'horizontal' && FITS, growStyle(grow, axis), fixed && STAYS];
    return <EnvProvider changes={env}>{children(style)}</EnvProvider>;
  }

  // From here the parent is one of the boxes below, which lay out as columns, so growth is worked
  // out as vertical whatever the outer axis is.
  let content = <EnvProvider changes={env}>{children([FITS, growStyle(grow, 'vertical')])}</EnvProvider>;
  let { width, height } = grow;
  layers.forEach((layer, index) => {
    // A set width ends the growth from inside, and a layer further out can start it again. Growing
    // content in a layer of width 100 gives false, then a next layer with growWidth gives true.
    width = layer.style.width === undefined && (width || layer.growWidth === true);
    height = layer.style.height === undefined && (height || layer.growHeight === true);
    const inside = layer.alignment === undefined ? AT_START : frameAlignment(layer.alignment);
    if (index < layers.length - 1) {
      content = <View style={[layer.style.width === undefined && FITS, inside, layer.style, growStyle({ width, height }, 'vertical')]}>{content}</View>;
      return;
    }
    // Later entries win, so STAYS comes last: its flexShrink of 0 must override the 1 that growing
    // or shrinking sets.
    const style = [
      axis !== 'horizontal' && layer.style.width === undefined && FITS,
      inside,
      layer.style,
      mayShrink && layer.style.width === undefined && SHRINKS,
      growStyle({ width, height }, axis),
      fixed && STAYS,
    ];
    content = (
      <OuterView label={label} isHidden={a11y.hidden} onTap={onTap} onAppear={onAppear} style={style}>
        {content}
      </OuterView>
    );
  });
  return content;
}

interface OuterViewProps {
  label?: string;
  isHidden?: boolean;
  onTap?: () => void;
  onAppear?: () => void;
  style: StyleProp<ViewStyle>;
  children: ReactElement;
}

function OuterView({ label, isHidden, onTap, onAppear, style, children }: OuterViewProps) {
  const appearing = useOnAppear(onAppear);
  const view = { ...appearing, ...(isHidden && { 'aria-hidden': true }), style };
  if (onTap) {
    return (
      <Pressable {...view} role="button" aria-label={label} onPress={onTap}>
        {children}
      </Pressable>
    );
  }
  // A labelled box without a tap is announced as one image under that label, rather than as its
  // separate children. Without a label it stays a plain view.
  const named = label === undefined ? undefined : ({ accessible: true, role: 'img', 'aria-label': label } as const);
  return (
    <View {...view} {...named}>
      {children}
    </View>
  );
}
