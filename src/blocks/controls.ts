import { attr } from './attributes';
import type { UiElement } from './ui-node';

const isElementOf =
  (tag: string) =>
  (node: UiElement['children'][number]): node is UiElement =>
    node.type === 'element' && node.tag === tag;

/** The name under which expressions read a control's value. */
export function nameOf({ attrs }: UiElement): string | undefined {
  const name = attrs.get('name');
  return name !== undefined && /^[a-z_]\w*$/i.test(name) ? name : undefined;
}

/** Where the value of a control without a name is kept. No name begins like this. */
export const localKey = (elementId: string) => `~${elementId}`;

/** An untitled tab is counted among all children, texts included: saved values hold the titles that this gives. */
export const tabTitles = ({ children }: UiElement): string[] =>
  children.flatMap((child, index) =>
    isElementOf('tab')(child) ? [attr(child.attrs, 'title', 'label', 'name') ?? `Tab ${index + 1}`] : [],
  );

export const checkRows = ({ children }: UiElement): UiElement[] => children.filter(isElementOf('check'));

/** An answer names its option by its words, its number or its letter. Gives -1 when it names none. */
export function rightOption(options: readonly string[], answer: string | undefined): number {
  const word = answer?.trim().toLowerCase();
  if (!word) return -1;
  const named = options.findIndex((option) => option.toLowerCase() === word);
  if (named >= 0) return named;
  const position = Number.parseInt(word, 10);
  if (position >= 1 && position <= options.length) return position - 1;
  return word.length === 1 ? 'abcdefgh'.indexOf(word) : -1;
}
