/** The characters that markup may write by name, as in "&amp;". */
const NAMED: ReadonlyMap<string, string> = new Map([
  ['amp', '&'],
  ['lt', '<'],
  ['gt', '>'],
  ['quot', '"'],
  ['apos', "'"],
  ['nbsp', '\u00a0'],
  ['ndash', '–'],
  ['mdash', '—'],
  ['times', '×'],
  ['middot', '·'],
  ['hellip', '…'],
  ['rarr', '→'],
  ['larr', '←'],
  ['uarr', '↑'],
  ['darr', '↓'],
  ['deg', '°'],
  ['copy', '©'],
]);

const REFERENCE = /&(?:#x([\da-f]+)|#(\d+)|([a-z]+));/gi;

function characterAt(code: number): string | undefined {
  if (!(code >= 32 && code <= 0x10ffff)) return undefined;
  // Half of a pair is no character, and could be saved nowhere.
  return code >= 0xd800 && code <= 0xdfff ? '\ufffd' : String.fromCodePoint(code);
}

export function decodeReferences(text: string): string {
  if (!text.includes('&')) return text;
  return text.replace(REFERENCE, (written, hex?: string, decimal?: string, name?: string) => {
    const character = name ? NAMED.get(name.toLowerCase()) : characterAt(hex ? Number.parseInt(hex, 16) : Number(decimal));
    return character ?? written;
  });
}

const BEGUN = /&(?:#(?:x[\da-f]*|\d*)|[a-z]*)$/i;
const LONGEST = 10;

/** Where a reference begins that the end of the text has not finished. Otherwise the text's length. */
export function unfinishedReference(text: string): number {
  const begun = BEGUN.exec(text.slice(-LONGEST))?.[0];
  if (begun === undefined) return text.length;
  const name = begun.slice(1).toLowerCase();
  const isPossible = name.startsWith('#') || [...NAMED.keys()].some((each) => each.startsWith(name));
  return isPossible ? text.length - begun.length : text.length;
}
