import { attr } from './attributes';
import type { UiElement } from './ui-node';

/** The names under which markup gives the words of an element, by tag. Drawing and copying read the same ones. */
type Names = ReadonlyMap<string, readonly string[]>;

const TITLES: Names = new Map([
  ['card', ['title', 'label', 'heading']],
  ['details', ['title', 'label', 'summary']],
  ['callout', ['title', 'label']],
  ['stat', ['label', 'title', 'name']],
  ['progress', ['label', 'title']],
  ['chart', ['title']],
  ['input', ['label', 'title']],
  ['toggle', ['label', 'title']],
  ['choice', ['label', 'title']],
  ['slider', ['label', 'title']],
  ['quiz', ['question', 'title', 'prompt']],
  ['item', ['title', 'label', 'name']],
  ['step', ['title', 'name']],
]);

/** The second line, below the title. */
const DETAILS: Names = new Map([
  ['card', ['subtitle', 'description', 'caption']],
  ['item', ['subtitle', 'description', 'caption']],
  ['stat', ['caption', 'subtitle', 'description']],
  ['toggle', ['caption', 'description', 'subtitle']],
]);

const read = ({ tag, attrs }: UiElement, names: Names) => attr(attrs, ...(names.get(tag) ?? []));

export const titleOf = (element: UiElement) => read(element, TITLES);

export const detailOf = (element: UiElement) => read(element, DETAILS);
