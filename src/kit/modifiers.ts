import type { FontFields } from './fonts';
import { inkNamed, type InkName } from './inks';

/**
 * Modifiers style a component and set it up. They stand in its list `modifiers` in the order in which they apply: the first
 * acts closest to the content, and each later one wraps what came before.
 */
const record = <Type extends string, Fields extends object>($type: Type, fields: Fields) => ({ $type, ...fields });

// The box.

interface FrameFields {
  width?: number;
  height?: number;
  minWidth?: number;
  /** `Infinity` takes the room that the parent has to spare. */
  maxWidth?: number;
  minHeight?: number;
  maxHeight?: number;
  /** "leading", "trailing", "top", "bottomTrailing" and so on; the centre without one. */
  alignment?: string;
}
type Edge = number | 'default';
type PaddingFields = Partial<Record<'all' | 'horizontal' | 'vertical' | 'top' | 'bottom' | 'leading' | 'trailing', Edge>>;

type ShapeKind = 'rectangle' | 'roundedRectangle' | 'capsule' | 'circle' | 'ellipse';
export interface Shape {
  shape: ShapeKind;
  cornerRadius?: number;
  roundedCornerStyle?: 'continuous' | 'circular';
}

export const shapes = {
  rectangle: (): Shape => ({ shape: 'rectangle' }),
  capsule: (): Shape => ({ shape: 'capsule' }),
  circle: (): Shape => ({ shape: 'circle' }),
  roundedRectangle: (fields: Omit<Shape, 'shape'>): Shape => ({ shape: 'roundedRectangle', ...fields }),
};

export const frame = (fields: FrameFields) => record('frame', fields);
export const padding = (fields: PaddingFields = {}) => record('padding', fields);
export const background = (color: InkName, shape?: Shape) =>
  record('background', { style: inkNamed(color), shape: shape?.shape, cornerRadius: shape?.cornerRadius });
export const clipShape = (shape: ShapeKind | Shape, cornerRadius?: number) => record('clipShape', { shape, cornerRadius });
export const cornerRadius = (radius: number) => record('cornerRadius', { radius });
export const opacity = (value: number) => record('opacity', { value });
export const hidden = (isHidden = true) => record('hidden', { hidden: isHidden });
export const scaleEffect = (x: number, y = x) => record('scaleEffect', { x, y });
/** Keeps its size where a stack is short of room. */
export const fixedSize = () => record('fixedSize', {});
export const layoutPriority = (priority: number) => record('layoutPriority', { priority });
/** Has an image fill its frame. */
export const resizable = () => record('resizable', {});

// What is handed down.

export const foregroundStyle = (style: InkName) => record('foregroundStyle', { style: inkNamed(style) });
export const foregroundColor = (color: string) => record('foregroundColor', { color });
export const font = (fields: FontFields) => record('font', fields);
export const bold = () => record('bold', {});
export const tint = (color: InkName) => record('tint', { tint: inkNamed(color) });
export const disabled = (isDisabled = true) => record('disabled', { disabled: isDisabled });
export const lineLimit = (limit: number | { min?: number; max: number }, _options?: { reservesSpace?: boolean }) =>
  record('lineLimit', typeof limit === 'number' ? { limit } : { min: limit.min, max: limit.max });
export const multilineTextAlignment = (alignment: 'leading' | 'center' | 'trailing') =>
  record('multilineTextAlignment', { alignment });
export const monospacedDigit = () => record('monospacedDigit', {});
export const minimumScaleFactor = (factor: number) => record('minimumScaleFactor', { factor });
export const controlSize = (size: 'mini' | 'small' | 'regular' | 'large' | 'extraLarge') => record('controlSize', { size });
export const buttonStyle = (
  style: 'automatic' | 'plain' | 'borderless' | 'bordered' | 'borderedProminent' | 'glass' | 'glassProminent',
) => record('buttonStyle', { style });
export const buttonBorderShape = (shape: 'capsule' | 'roundedRectangle' | 'circle') => record('buttonBorderShape', { shape });
export const pickerStyle = (style: 'menu' | 'segmented' | 'inline') => record('pickerStyle', { style });
export const progressViewStyle = (style: 'linear' | 'circular') => record('progressViewStyle', { style });
export const labelsHidden = () => record('labelsHidden', {});
export const textSelection = (value: boolean) => record('textSelection', { value });

// Accessibility.

export const accessibilityLabel = (label: string) => record('accessibilityLabel', { label });
export const accessibilityHint = (hint: string) => record('accessibilityHint', { hint });
export const accessibilityHidden = (isHidden = true) => record('accessibilityHidden', { hidden: isHidden });
export const accessibilityAddTraits = (traits: readonly ('isHeader' | 'isSelected')[]) =>
  record('accessibilityAddTraits', { traits });

// Behaviour.

export const onTapGesture = (eventListener: () => void) => record('onTapGesture', { eventListener });
/** Runs once, when the component first lies in or near what is seen of its scroll view. */
export const onAppear = (eventListener: () => void) => record('onAppear', { eventListener });
/** The value that an option of a picker stands for. */
export const tag = (value: unknown) => record('tag', { tag: value });
export const badge = (value: string | number | undefined) => record('badge', { value });
export const navigationTitle = (title: string) => record('navigationTitle', { title });
export const refreshable = (eventListener: () => Promise<unknown>) => record('refreshable', { eventListener });

interface SearchFields {
  prompt?: string;
  onChange?: (text: string) => void;
}
/** The field keeps its own text: the state is for systems with a search field of their own. */
export const searchable = (_state: object | undefined, { prompt, onChange }: SearchFields) =>
  record('searchable', { prompt, eventListener: onChange && (({ text }: { text: string }) => onChange(text)) });

// Text fields.

export const onSubmit = (eventListener: () => void) => record('onSubmit', { eventListener });
export const submitLabel = (label: string) => record('submitLabel', { submitLabel: label });
export const keyboardType = (type: string) => record('keyboardType', { keyboardType: type });
export const textContentType = (type: string) => record('textContentType', { textContentType: type });
export const textInputAutocapitalization = (autocapitalization: 'never' | 'words' | 'sentences' | 'characters') =>
  record('textInputAutocapitalization', { autocapitalization });
export const autocorrectionDisabled = (isDisabled = true) => record('autocorrectionDisabled', { disabled: isDisabled });

// Rows.

export const listRowBackground = (color: string) => record('listRowBackground', { color });
/** A hidden one lets what lies behind a scrolling page show. */
export const scrollContentBackground = (visibility: 'automatic' | 'visible' | 'hidden') =>
  record('scrollContentBackground', { visibility });
export const listRowInsets = (insets: Partial<Record<'top' | 'leading' | 'bottom' | 'trailing', number>>) =>
  record('listRowInsets', insets);

// Wishes of screens to a system that draws its own controls. They change nothing here.

const wish = ($type: string, ..._wished: unknown[]) => record('ignored', { wish: $type });
export const contentShape = (shape: Shape) => wish('contentShape', shape);
export const truncationMode = (mode: 'head' | 'middle' | 'tail') => wish('truncationMode', mode);
export const listRowSeparator = (visibility: 'automatic' | 'visible' | 'hidden') => wish('listRowSeparator', visibility);
export const navigationBarTitleDisplayMode = (mode: 'automatic' | 'inline' | 'large') => wish('titleDisplayMode', mode);
export const scrollDismissesKeyboard = (mode: 'automatic' | 'immediately' | 'interactively' | 'never') =>
  wish('scrollDismissesKeyboard', mode);
export const scrollEdgeEffectStyle = (style: 'automatic' | 'soft' | 'hard', edges?: readonly string[]) =>
  wish('scrollEdgeEffectStyle', style, edges);

type Constructor =
  | typeof frame
  | typeof padding
  | typeof background
  | typeof clipShape
  | typeof cornerRadius
  | typeof opacity
  | typeof hidden
  | typeof scaleEffect
  | typeof fixedSize
  | typeof layoutPriority
  | typeof resizable
  | typeof foregroundStyle
  | typeof foregroundColor
  | typeof font
  | typeof bold
  | typeof tint
  | typeof disabled
  | typeof lineLimit
  | typeof multilineTextAlignment
  | typeof monospacedDigit
  | typeof minimumScaleFactor
  | typeof controlSize
  | typeof buttonStyle
  | typeof buttonBorderShape
  | typeof pickerStyle
  | typeof progressViewStyle
  | typeof labelsHidden
  | typeof textSelection
  | typeof accessibilityLabel
  | typeof accessibilityHint
  | typeof accessibilityHidden
  | typeof accessibilityAddTraits
  | typeof onTapGesture
  | typeof onAppear
  | typeof tag
  | typeof badge
  | typeof navigationTitle
  | typeof refreshable
  | typeof searchable
  | typeof onSubmit
  | typeof submitLabel
  | typeof keyboardType
  | typeof textContentType
  | typeof textInputAutocapitalization
  | typeof autocorrectionDisabled
  | typeof listRowBackground
  | typeof listRowInsets
  | typeof scrollContentBackground
  | typeof contentShape;

export type Modifier = ReturnType<Constructor>;
export type ModifierOf<Type extends Modifier['$type']> = Extract<Modifier, { $type: Type }>;

/** What components take as `modifiers`. Gaps come from conditions. */
export type Modifiers = readonly (Modifier | null | undefined | false)[];

const isOf = <Type extends Modifier['$type']>(modifier: Modifiers[number], type: Type): modifier is ModifierOf<Type> =>
  Boolean(modifier) && (modifier as Modifier).$type === type;

/** The first modifier of a type. */
export function modifierOf<Type extends Modifier['$type']>(modifiers: Modifiers | undefined, type: Type) {
  for (const modifier of modifiers ?? []) if (isOf(modifier, type)) return modifier;
  return undefined;
}
