/** What the markup of an interactive block is read into. Attributes stand under their lower-case names. */
export interface UiElement {
  type: 'element';
  /** Its place in the tree: it stays the same as long as nothing before it changes. */
  id: string;
  tag: string;
  attrs: Attributes;
  children: readonly UiNode[];
}

export interface UiText {
  type: 'text';
  text: string;
}

export type UiNode = UiElement | UiText;

export type Attributes = ReadonlyMap<string, string>;
