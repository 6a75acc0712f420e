import { byWord } from '@/foundation/by-word';

import type { Attributes } from './ui-node';

/** The words that blocks are written with. Replies use many names for one thing. */

const words = (text: string) => text.split(' ');

const KNOWN: ReadonlySet<string> = new Set(
  words(
    'card row col grid carousel spacer divider tabs tab details steps step heading text quote callout badge icon stat ' +
      'progress rating image list item table tr td th tsection chart series button input slider choice toggle ' +
      'checklist check quiz var',
  ),
);

const ALIASES = byWord([
  ['box panel', 'card'],
  ['section article div stack vstack column center figure', 'col'],
  ['hstack', 'row'],
  ['columns', 'grid'],
  ['gallery scroll scroller', 'carousel'],
  ['hr separator', 'divider'],
  ['accordion collapsible', 'details'],
  ['timeline', 'steps'],
  ['h1 h2 h3 h4 h5 h6 title', 'heading'],
  ['p paragraph caption figcaption subtitle label', 'text'],
  ['metric kpi', 'stat'],
  ['tag chip pill', 'badge'],
  ['ul ol', 'list'],
  ['li', 'item'],
  ['thead tbody tfoot', 'tsection'],
  ['meter progressbar', 'progress'],
  ['alert note tip', 'callout'],
  ['blockquote', 'quote'],
  ['stars', 'rating'],
  ['img picture photo asyncimage avatar', 'image'],
  ['btn', 'button'],
  ['textfield textinput textarea', 'input'],
  ['range', 'slider'],
  ['select segmented radio', 'choice'],
  ['switch', 'toggle'],
  ['todo', 'checklist'],
  ['checkbox task', 'check'],
  ['state', 'var'],
  ['strong', 'b'],
  ['em', 'i'],
  ['link', 'a'],
  ['muted', 'small'],
]);

const FIELDS = byWord([
  ['range', 'slider'],
  ['checkbox', 'toggle'],
  ['submit button', 'button'],
]);

type Implied = readonly (readonly [name: string, value: string])[];

const IMPLIED = byWord<Implied>([
  ['h1 h2 title', [['size', 'lg']]],
  ['caption figcaption subtitle label', [['tone', 'muted']]],
  ['ol', [['ordered', '']]],
  ['center', [['align', 'center']]],
  ['avatar', [['shape', 'circle'], ['width', '32']]],
]);

const VOID = new Set(words('divider stat progress rating image icon input slider choice toggle series var br spacer'));
const INLINE = new Set(words('b i u s a code small span br kbd sub sup mark'));
const FLEXIBLE = new Set(words('badge icon image'));
const SILENT = new Set(words('var series script style'));

/** The tag that a written name stands for, and the attributes that the name brings along. */
export function resolveTag(written: string): { tag: string; implied?: Implied } {
  const name = written.toLowerCase();
  return { tag: ALIASES.get(name) ?? name, implied: IMPLIED.get(name) };
}

export const isKnownTag = (tag: string) => KNOWN.has(tag);

/** Never has children. */
export const isVoidTag = (tag: string) => VOID.has(tag);

/** What is void holds something when it is written like this. */
export const mayHold = (written: string, attrs: Attributes) =>
  /^(?:textarea|select|choice|segmented)$/i.test(written) && !attrs.has('options');

/** The element that a field of a web page is, by its type. */
export const fieldTag = (type: string | undefined) => FIELDS.get(type?.toLowerCase() ?? '') ?? 'input';

/** Stands in a line of words. */
export const isInlineTag = (tag: string) => INLINE.has(tag);

/** Stands in a line where words stand beside it, and on its own otherwise. */
export const isFlexibleTag = (tag: string) => FLEXIBLE.has(tag);

/** Is never shown. */
export const isSilentTag = (tag: string) => SILENT.has(tag);

/** What web pages wrap things in, often without closing it. */
const WRAPPERS = new Set(words('html head body main header footer nav form option dl dt dd wbr meta source font'));

/** Whether a name may be no tag at all but words in angle brackets, such as "<your-key>" or "List<String>". */
export const mayBeWords = (tag: string) => ![KNOWN, INLINE, SILENT, WRAPPERS].some((tags) => tags.has(tag));

const NAMES = [...KNOWN, ...ALIASES.keys()];

/** Whether a half-written word may still become a tag. */
export function couldBecomeTag(word: string): boolean {
  const begun = word.toLowerCase();
  return NAMES.some((name) => name.startsWith(begun));
}
