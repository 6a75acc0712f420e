import { attr, flag } from './attributes';
import { elementsOf, type UiElement, type UiNode } from './ui-node';
import type { UiValue } from './ui-values';

/** The name under which expressions read a control's value. */
export function nameOf({ attrs }: UiElement): string | undefined {
  const name = attrs.get('name');
  return name !== undefined && /^[a-z_]\w*$/i.test(name) ? name : undefined;
}

/** Where the value of a control without a name is kept. No name begins like this. */
export const localKey = (elementId: string) => `~${elementId}`;

/** Where the value of a control is kept. */
export const valueKey = (element: UiElement) => nameOf(element) ?? localKey(element.id);

/** An untitled tab is counted among all children, texts included: saved values hold the titles that this gives. */
export const tabTitles = ({ children }: UiElement): string[] =>
  children.flatMap((child, index) =>
    child.type === 'element' && child.tag === 'tab' ? [attr(child.attrs, 'title', 'label', 'name') ?? `Tab ${index + 1}`] : [],
  );

export const checkRows = ({ children }: UiElement): UiElement[] => elementsOf(children, 'check');

export function isChecked({ attrs, id }: UiElement, stored: ReadonlyMap<string, UiValue>): boolean {
  const kept = stored.get(localKey(id));
  return typeof kept === 'boolean' ? kept : flag(attrs, 'checked');
}

const bare = (words: string) => words.toLowerCase().replace(/[*_`.]+/g, '').trim();

/** "B) London", "(b)" and "Option B". */
const LETTERED = /^(?:option\s+([a-h])$|\(?([a-h])[).:](?:\s|$))/i;

/** An answer names its option by its words, its number or its letter. Gives -1 when it names none. */
export function rightOption(options: readonly string[], answer: string | undefined): number {
  const word = answer?.trim().toLowerCase();
  if (!word) return -1;
  const named = options.findIndex((option) => option.toLowerCase() === word);
  if (named >= 0) return named;
  const position = Number.parseInt(word, 10);
  if (position >= 1 && position <= options.length) return position - 1;
  if (word.length === 1 && /[a-h]/.test(word)) return 'abcdefgh'.indexOf(word);
  const alike = options.flatMap((option, index) => (bare(option).includes(bare(word)) || bare(word).includes(bare(option)) ? [index] : []));
  const [, one, other] = LETTERED.exec(word) ?? [];
  return alike.length === 1 ? alike[0]! : (one ?? other) ? 'abcdefgh'.indexOf((one ?? other)!) : -1;
}

const PRESSABLE = new Set(
  'button input slider choice toggle check quiz tabs details image chart a'.split(' '),
);

const ACTIONS = ['send', 'href', 'set', 'copy'];
const PICTURES = ['avatar', 'thumbnail', 'image', 'cover'];

/** Whether anything within the element takes presses of its own. */
export const holdsControls = ({ attrs, children }: UiElement): boolean =>
  PICTURES.some((name) => attrs.has(name)) || children.some(takesPresses);

const takesPresses = (node: UiNode): boolean =>
  node.type === 'element'
    ? PRESSABLE.has(node.tag) || ACTIONS.some((name) => node.attrs.has(name)) || holdsControls(node)
    : /\]\(/.test(node.text);
