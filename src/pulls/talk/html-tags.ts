import { decodeReferences } from '@/foundation/character-references';
import { isWebAddress } from '@/message/readers/tolerant';

/**
 * What may stand in a tag after its name. Values in quotes may hold any sign but are bounded, so that marks that are
 * never closed cost no time.
 */
const ATTRIBUTES = `(?:=(?:"[^"]{0,4000}"|'[^']{0,4000}'|(?!["']))|[^<>=])*`;

/** Attributes without a value. Other words make no tag: "if i<n and n>0". */
const BARE =
  'allowfullscreen|async|autoplay|checked|compact|controls|defer|disabled|hidden|loop|muted|nowrap|open|reversed|selected';
const IS_TAG = `(?=(?:\\s+(?:${BARE}))*(?:\\s*/?>|\\s+[\\w:.-]+\\s*=))`;

/** The tags of some elements: opening ones, closing ones with "/" before the name. */
export const tagsOf = (names: string) => new RegExp(`<(?:${names})${IS_TAG}${ATTRIBUTES}>`, 'gi');

/** The value of an attribute; undefined when the tag has none of that name. */
export function attribute(tag: string, name: string): string | undefined {
  const found = new RegExp(`\\s${name} *= *(?:"([^"]*)"|'([^']*)'|([^\\s>"']+))`, 'i').exec(tag);
  return found ? (found[1] ?? found[2] ?? found[3]) : undefined;
}

/** The web address in an attribute, or the first one of a list of pictures; written so that Markdown takes it whole. */
export function webAddress(value: string | undefined): string | undefined {
  const address = decodeReferences(value?.trim().split(/\s/)[0] ?? '');
  if (!isWebAddress(address)) return undefined;
  return address.replace(/[ ()<>\\]/g, (sign) => `%${sign.charCodeAt(0).toString(16)}`);
}

/** Replaces elements, each of which ends at the nearest closing tag of its own name. */
export function replaceElements(text: string, names: string, replace: (inner: string, tag: string) => string): string {
  const opening = tagsOf(names);
  /** Where the search for each closing tag has come to, so that no part of the text is searched twice. */
  const closings = new Map<string, RegExpExecArray | null>();
  let replaced = '';
  let end = 0;
  for (let open = opening.exec(text); open; open = opening.exec(text)) {
    const name = /[a-z\d]+/i.exec(open[0])![0].toLowerCase();
    const start = opening.lastIndex;
    let close = closings.get(name);
    if (close === undefined || (close && close.index < start)) {
      const closing = new RegExp(`</${name}\\s*>`, 'gi');
      closing.lastIndex = start;
      close = closing.exec(text);
      closings.set(name, close);
    }
    if (!close) continue;
    replaced += text.slice(end, open.index) + replace(text.slice(start, close.index), open[0]);
    end = close.index + close[0].length;
    opening.lastIndex = end;
  }
  return replaced + text.slice(end);
}
