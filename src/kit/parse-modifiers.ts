/*
 * Sorts an ordered list of modifiers into one record for a component to draw from. Each modifier
 * is offered to `addToLayers`, then to `addToEnv`, and what neither claims goes to `addToRest`.
 * The first two return true for a modifier of theirs even when it changed nothing, which keeps it
 * from travelling on. Among layers the order decides what lies inside what; among the other values
 * a later modifier mostly replaces an earlier one.
 */
import type { ViewStyle } from 'react-native';

import type { Palette } from '@/foundation/theme/palettes';

import type { KitEnv } from './environment';
import { BODY_FONT, fontOf } from './fonts';
import { colorOf, inkOf } from './inks';
import type { Modifier, ModifierOf, Modifiers, Shape } from './modifiers';

/**
 * `look` stands for opacity, hiding and scale, which change how a box appears and not its size.
 */
type LayerKind = 'frame' | 'padding' | 'background' | 'clip' | 'look';

/** One wrapper around a component. */
export interface Layer {
  /**
   * Narrowed to a plain number, because opacities are multiplied.
   */
  style: ViewStyle & { opacity?: number };
  /**
   * What the layer has taken in so far. `layerFor` compares it with `LAYER_CONFLICTS` before it
   * lets another kind join.
   */
  holds: Set<LayerKind>;
  /** Of its frame. */
  alignment?: string;
  /** Takes what room its parent has to spare. */
  growWidth?: boolean;
  growHeight?: boolean;
}

export interface ParsedModifiers {
  /** The innermost first. */
  layers: readonly Layer[];
  /** What the component changes for all that it holds. */
  env?: Partial<KitEnv>;
  a11y: { label?: string; hint?: string; hidden?: boolean; header?: boolean; selected?: boolean };
  input: {
    onSubmit?: () => void;
    submitLabel?: string;
    keyboardType?: string;
    contentType?: string;
    autocapitalization?: string;
    autocorrectOff?: boolean;
  };
  resizable: boolean;
  onTap?: () => void;
  onAppear?: () => void;
  tag?: unknown;
  badge?: string | number;
  title?: string;
  refresh?: () => Promise<unknown>;
  search?: { prompt?: string; onChange?: (text: string) => void };
  rowBackground?: string;
  rowInsets?: Partial<Record<'top' | 'leading' | 'bottom' | 'trailing', number>>;
  /**
   * Set by `fixedSize`, and by a layout priority above 0.
   */
  fixed?: boolean;
}

/**
 * Returned for each empty list, so its identity stays the same between renders. It is shared and
 * must not be changed in place.
 */
export const NO_MODIFIERS: ParsedModifiers = { layers: [], a11y: {}, input: {}, resizable: false };

/** What a layer may not hold yet for another of a kind to join it. So a padding after a background lies outside of it. */
const LAYER_CONFLICTS: Record<LayerKind, readonly LayerKind[]> = {
  frame: ['frame', 'padding', 'background', 'clip', 'look'],
  padding: ['frame', 'background', 'clip', 'look'],
  background: ['background', 'clip', 'look'],
  clip: ['clip', 'look'],
  look: [],
};

/**
 * For `padding()` without any size, and for a side given as `'default'`.
 */
const DEFAULT_PADDING = 16;
/**
 * More than half of any ordinary side, so the ends become fully round: a 40 by 40 box turns into a
 * circle, a wide one into a capsule.
 */
const ROUND = 9999;

/**
 * A rounded rectangle without a radius gets 8. Other shapes, or none, keep the radius they were
 * given, which may be undefined.
 */
function shapeRadius(shape: Shape['shape'] | undefined, cornerRadius: number | undefined) {
  if (shape === 'circle' || shape === 'capsule' || shape === 'ellipse') return ROUND;
  return shape === 'roundedRectangle' ? (cornerRadius ?? 8) : cornerRadius;
}

/**
 * Without a radius it adds no keys at all. 0 counts as a radius.
 */
const rounded = (radius: number | undefined): ViewStyle =>
  radius === undefined ? {} : { borderRadius: radius, borderCurve: 'continuous' };

/** Reads a component's modifiers. `isDisabled` says whether its surroundings are switched off already. */
export function parseModifiers(modifiers: Modifiers | undefined, colors: Palette, isDisabled: boolean): ParsedModifiers {
  if (!modifiers?.length) return NO_MODIFIERS;
  const layers: Layer[] = [];
  const env: Partial<KitEnv> = {};
  const parsed: ParsedModifiers = { layers, a11y: {}, input: {}, resizable: false };
  for (const modifier of modifiers) {
    // Lists may hold `false`, as from `chosen && accessibilityAddTraits(...)`.
    if (!modifier || typeof modifier !== 'object') continue;
    if (!addToLayers(modifier, layers, colors) && !addToEnv(modifier, env, colors, isDisabled)) addToRest(modifier, parsed);
  }
  // An empty `env` is left off, so its absence means that nothing is handed down.
  if (Object.keys(env).length > 0) parsed.env = env;
  return parsed;
}

/** True when the modifier is one that shapes a box. */
function addToLayers(modifier: Modifier, layers: Layer[], colors: Palette): boolean {
  // Gives the layer to write to: the outermost so far when nothing in it conflicts, otherwise a
  // new one around it. Earlier layers aren't considered, since joining one would move the modifier
  // inside wrappers that were listed before it. For padding, background, padding the first two
  // share a layer and the third starts another.
  const layerFor = (kind: LayerKind) => {
    const last = layers.at(-1);
    if (last && !LAYER_CONFLICTS[kind].some((held) => last.holds.has(held))) {
      last.holds.add(kind);
      return last;
    }
    const layer: Layer = { style: {}, holds: new Set([kind]) };
    layers.push(layer);
    return layer;
  };

  switch (modifier.$type) {
    case 'frame':
      frameLayer(layerFor('frame'), modifier);
      return true;
    case 'padding':
      padLayer(layerFor('padding').style, modifier);
      return true;
    case 'background': {
      const color = inkOf(modifier.style, colors);
      // Returns before `layerFor`, so a ground without a colour leaves no empty wrapper.
      if (color === undefined) return true;
      const { shape, cornerRadius } = modifier;
      Object.assign(layerFor('background').style, { backgroundColor: color }, rounded(shapeRadius(shape, cornerRadius)));
      return true;
    }
    case 'clipShape': {
      const { shape } = modifier;
      // A shape comes as a bare name or as an object. The object's own radius wins over the
      // modifier's.
      const { shape: kind, cornerRadius }: Shape = typeof shape === 'string' ? { shape } : shape;
      const radius = shapeRadius(kind, cornerRadius ?? modifier.cornerRadius);
      Object.assign(layerFor('clip').style, { overflow: 'hidden' }, rounded(radius));
      return true;
    }
    case 'cornerRadius':
      Object.assign(layerFor('clip').style, { overflow: 'hidden' }, rounded(modifier.radius));
      return true;
    case 'opacity': {
      const { style } = layerFor('look');
      // Nothing conflicts with `look`, so it joins the last layer, and 0.5 after 0.5 gives 0.25.
      style.opacity = (style.opacity ?? 1) * modifier.value;
      return true;
    }
    case 'hidden':
      // Only the opacity changes, so the box keeps its room. An opacity that joins this layer
      // later multiplies 0 and stays 0.
      if (modifier.hidden !== false) layerFor('look').style.opacity = 0;
      return true;
    case 'scaleEffect': {
      const { x = 1, y = 1 } = modifier;
      layerFor('look').style.transform = [{ scaleX: x }, { scaleY: y }];
      return true;
    }
    default:
      return false;
  }
}

/**
 * A frame conflicts with every kind, so the layer it gets is new and no earlier frame is
 * overwritten.
 */
function frameLayer(layer: Layer, frame: ModifierOf<'frame'>) {
  const { width, height, minWidth, maxWidth, minHeight, maxHeight, alignment = 'center' } = frame;
  layer.alignment = alignment;
  // Leaves out sizes that weren't given, so that the style holds no undefined keys.
  const given = (style: ViewStyle) =>
    Object.assign(layer.style, Object.fromEntries(Object.entries(style).filter(([, value]) => value !== undefined)));
  // A fixed side has no other sizes, and doesn't grow. The other side may.
  if (width !== undefined) given({ width });
  else {
    // Infinity isn't passed on as a size but becomes this flag. `frame({ maxWidth: Infinity,
    // height: 22 })` gives the style `{ height: 22 }` with `growWidth` true.
    layer.growWidth = maxWidth === Infinity;
    given({ minWidth, maxWidth: layer.growWidth ? undefined : maxWidth });
  }
  if (height !== undefined) given({ height });
  else {
    layer.growHeight = maxHeight === Infinity;
    given({ minHeight, maxHeight: layer.growHeight ? undefined : maxHeight });
  }
}

/**
 * The narrowest field wins: an edge over its axis, the axis over `all`. `padding({ all: 10, top: 0
 * })` gives 0 at the top and 10 elsewhere, because `??` lets 0 count as given.
 */
function padLayer(style: ViewStyle, { $type: _, ...fields }: ModifierOf<'padding'>) {
  // Undefined passes through and means that the next wider field decides.
  const size = (edge: keyof typeof fields) => (fields[edge] === 'default' ? DEFAULT_PADDING : fields[edge]);
  const isPlain = Object.values(fields).every((value) => value === undefined);
  const all = isPlain ? DEFAULT_PADDING : size('all');
  const vertical = size('vertical') ?? all;
  const horizontal = size('horizontal') ?? all;
  // Adds to what the layer has already, so two vertical paddings of 8 make 16. A side that no
  // field covers gets no key.
  const add = (edge: 'paddingTop' | 'paddingBottom' | 'paddingLeft' | 'paddingRight', more: number | undefined) => {
    if (more !== undefined) style[edge] = ((style[edge] as number | undefined) ?? 0) + more;
  };
  add('paddingTop', size('top') ?? vertical);
  add('paddingBottom', size('bottom') ?? vertical);
  add('paddingLeft', size('leading') ?? horizontal);
  add('paddingRight', size('trailing') ?? horizontal);
}

const TEXT_ALIGNS = { leading: 'left', center: 'center', trailing: 'right' } as const;

/** True when the modifier is one that is handed down. */
function addToEnv(modifier: Modifier, env: Partial<KitEnv>, colors: Palette, isDisabled: boolean): boolean {
  // An undefined value leaves an earlier one standing. The answer is true all the same, since the
  // modifier belongs here.
  const set = <Field extends keyof KitEnv>(field: Field, value: KitEnv[Field] | undefined) => {
    if (value !== undefined) env[field] = value;
    return true;
  };
  switch (modifier.$type) {
    case 'foregroundStyle':
      return set('ink', inkOf(modifier.style, colors));
    case 'foregroundColor':
      return set('ink', colorOf(modifier.color));
    case 'font':
      return set('font', fontOf(modifier));
    case 'bold':
      // Replaces the whole font, with the size of body text, and not just the weight of an earlier
      // one.
      return set('font', { ...BODY_FONT, weight: '700' });
    case 'tint':
      return set('tint', inkOf(modifier.tint, colors));
    case 'disabled':
      // What is switched off as a whole can't be switched on in part.
      return set('disabled', modifier.disabled === false || isDisabled ? undefined : true);
    case 'lineLimit':
      // A range hands down its upper end: `{ min: 3, max: 12 }` becomes 12.
      return set('lineLimit', 'limit' in modifier ? modifier.limit : modifier.max);
    case 'multilineTextAlignment':
      return set('textAlign', TEXT_ALIGNS[modifier.alignment] ?? 'left');
    case 'monospacedDigit':
      return set('monospacedDigit', true);
    case 'labelsHidden':
      return set('labelsHidden', true);
    case 'minimumScaleFactor':
      return set('minimumScale', modifier.factor);
    case 'controlSize':
      return set('controlSize', modifier.size);
    case 'buttonStyle':
      return set('buttonStyle', modifier.style);
    case 'buttonBorderShape':
      return set('buttonShape', modifier.shape);
    case 'pickerStyle':
      return set('pickerStyle', modifier.style);
    case 'progressViewStyle':
      return set('progressStyle', modifier.style);
    case 'textSelection':
      return set('selectable', modifier.value);
    default:
      return false;
  }
}

/**
 * The last stop. There is no default case, so a type that isn't named here, such as
 * `contentShape`, has no effect.
 */
function addToRest(modifier: Modifier, parsed: ParsedModifiers) {
  const { a11y, input } = parsed;
  switch (modifier.$type) {
    case 'accessibilityLabel':
      a11y.label = modifier.label;
      break;
    case 'accessibilityHint':
      a11y.hint = modifier.hint;
      break;
    case 'accessibilityHidden':
      // Left out counts as true; an explicit `false` is needed to show it.
      // `autocorrectionDisabled` is read the same way.
      a11y.hidden = modifier.hidden !== false;
      break;
    case 'accessibilityAddTraits':
      a11y.header = modifier.traits.includes('isHeader');
      a11y.selected = modifier.traits.includes('isSelected');
      break;
    case 'onTapGesture':
      // Wrapped so that what the caller passes, such as a press event, doesn't reach the listener.
      parsed.onTap = () => modifier.eventListener();
      break;
    case 'onAppear':
      parsed.onAppear = modifier.eventListener;
      break;
    case 'tag':
      parsed.tag = modifier.tag;
      break;
    case 'badge':
      parsed.badge = modifier.value;
      break;
    case 'navigationTitle':
      parsed.title = modifier.title;
      break;
    case 'refreshable':
      // `async` turns a plain return into a promise and a throw into a rejection, which fits the
      // type of `refresh`.
      parsed.refresh = async () => modifier.eventListener();
      break;
    case 'searchable': {
      const { prompt, eventListener } = modifier;
      // Stays undefined without a listener; otherwise the bare text is wrapped in the object that
      // the listener takes.
      parsed.search = { prompt, onChange: eventListener && ((text) => eventListener({ text })) };
      break;
    }
    case 'onSubmit':
      input.onSubmit = () => modifier.eventListener();
      break;
    case 'submitLabel':
      input.submitLabel = modifier.submitLabel;
      break;
    case 'keyboardType':
      input.keyboardType = modifier.keyboardType;
      break;
    case 'textContentType':
      input.contentType = modifier.textContentType;
      break;
    case 'textInputAutocapitalization':
      input.autocapitalization = modifier.autocapitalization;
      break;
    case 'autocorrectionDisabled':
      input.autocorrectOff = modifier.disabled !== false;
      break;
    case 'listRowBackground':
      parsed.rowBackground = colorOf(modifier.color);
      break;
    case 'listRowInsets':
      // The modifier itself serves as the insets, as its edges go by the same names. It brings its
      // `$type` along, so read edges by name.
      parsed.rowInsets = modifier;
      break;
    case 'resizable':
      parsed.resizable = true;
      break;
    case 'fixedSize':
      parsed.fixed = true;
      break;
    case 'layoutPriority':
      // A priority of 0 or less leaves `fixed` as it was, so it doesn't undo an earlier
      // `fixedSize`.
      if (modifier.priority > 0) parsed.fixed = true;
      break;
  }
}
