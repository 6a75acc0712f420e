/** What the markup of an interactive block is read into. Attributes stand under their lower-case names. */
export interface UiElement {
  type: 'element';
  /** Its place in the tree: it stays the same as long as nothing before it changes. */
  id: string;
  tag: string;
  attrs: Attributes;
  children: readonly UiNode[];
  /** Its end is known: nothing that follows changes it. */
  closed: boolean;
  /** How it is written. Only a closed element has it. */
  source?: string;
}

export interface UiText {
  type: 'text';
  text: string;
  /** More of it may arrive. */
  tail?: true;
}

export type UiNode = UiElement | UiText;

export type Attributes = ReadonlyMap<string, string>;

/** The elements of a list, all of them or those of one tag. */
export const elementsOf = (nodes: readonly UiNode[], tag?: string): UiElement[] =>
  nodes.filter((node): node is UiElement => node.type === 'element' && (tag === undefined || node.tag === tag));

/** The elements of a list, each with how many of one tag stand from the start up to it. */
export function numbered(nodes: readonly UiNode[], tag: string): { child: UiElement; place: number }[] {
  let place = 0;
  return elementsOf(nodes).map((child) => {
    if (child.tag === tag) place += 1;
    return { child, place };
  });
}

const hasInk = (text: string) => /\S/.test(text);

/** Whether the list holds something to show. */
export const hasWords = (nodes: readonly UiNode[]) =>
  nodes.some((node) => node.type === 'element' || hasInk(node.text));

/** Whether words stand between the elements of the list. */
export const hasLooseWords = (nodes: readonly UiNode[]) => nodes.some((node) => node.type === 'text' && hasInk(node.text));
