/**
 * The engine takes a label for HTML: it drops what looks like a tag, as in "List<String>", and shows "&quot;" as it is
 * written. Diagrams are given to it so that neither happens, and its drawing is put right again.
 */

/** Tags that only change the look of words. */
const FORMATTED = /<(b|i|u|s|em|strong|small|big|sub|sup|code|kbd|span|font|p|div|center)(?:\s[^<>]*=[^<>]*)?>(.*?)<\/\1>/g;

/** With this behind it, which has no width, "<" begins no tag. */
const NO_TAG = '\u2060';

/** As wide as a quotation mark, which would end the label. */
const QUOTE = '\u02ba';

const SIGNS: Record<string, string> = { quot: QUOTE, '#34': QUOTE, apos: "'", '#39': "'", nbsp: '\u00a0', amp: '&' };

export function withSafeLabels(source: string): string {
  let bare = source;
  for (let before = ''; before !== bare; ) {
    before = bare;
    bare = bare.replace(FORMATTED, '$2');
  }
  return bare
    .replace(/(?<!<)<(?=[/!?]?[a-z])(?!br\s*\/?>)/gi, `<${NO_TAG}`)
    .replace(/#quot;|&(quot|#34|apos|#39|nbsp|amp);/g, (_, name = 'quot') => SIGNS[name as string]!);
}

const ENTITY = /&#(\d{1,7});/g;

/** The words of a label in the drawing. */
export const drawnWords = (text: string): string =>
  text
    .replaceAll(NO_TAG, '')
    .replaceAll(QUOTE, '"')
    .replace(ENTITY, (entity, code: string) => (Number(code) <= 0x10ffff ? String.fromCodePoint(Number(code)) : entity));
