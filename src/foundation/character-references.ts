const GREEK = `alpha beta gamma delta epsilon zeta eta theta iota kappa lambda mu nu xi omicron pi rho sigmaf sigma tau upsilon
  phi chi psi omega`.split(/\s+/);

/** A name, then its character. */
const SIGNS = `amp & lt < gt > quot " apos ' nbsp \u00a0 shy \u00ad ndash – mdash — hellip … bull • middot · sect § para ¶
  lsquo ‘ rsquo ’ sbquo ‚ ldquo “ rdquo ” bdquo „ laquo « raquo » larr ← uarr ↑ rarr → darr ↓ harr ↔ lArr ⇐ rArr ⇒ hArr ⇔
  times × divide ÷ minus − plusmn ± deg ° prime ′ Prime ″ permil ‰ micro µ le ≤ ge ≥ ne ≠ asymp ≈ equiv ≡ infin ∞ radic √
  sum ∑ prod ∏ int ∫ part ∂ isin ∈ notin ∉ cap ∩ cup ∪ sub ⊂ sup ⊃ empty ∅ forall ∀ exist ∃ and ∧ or ∨ frac12 ½ frac14 ¼
  frac34 ¾ sup1 ¹ sup2 ² sup3 ³ ordm º ordf ª euro € pound £ yen ¥ cent ¢ copy © reg ® trade ™ check ✓ cross ✗`.split(/[ \n]+/);

/** The characters that markup may write by name, as in "&amp;". */
const NAMED: ReadonlyMap<string, string> = new Map([
  ...SIGNS.flatMap((name, index): [string, string][] => (index % 2 ? [] : [[name, SIGNS[index + 1]!]])),
  ...GREEK.map((name, index): [string, string] => [name, String.fromCharCode(0x3b1 + index)]),
  ...GREEK.map((name, index): [string, string] => [name[0]!.toUpperCase() + name.slice(1), String.fromCharCode(0x391 + index)]),
]);

const REFERENCE = /&(?:#x([\da-f]+)|#(\d+)|([a-z]+\d*));/gi;

function characterAt(code: number): string | undefined {
  if (!(code >= 32 && code <= 0x10ffff)) return undefined;
  // Half of a pair is no character, and could be saved nowhere.
  return code >= 0xd800 && code <= 0xdfff ? '\ufffd' : String.fromCodePoint(code);
}

/** Each is read once: "&amp;lt;" shows as "&lt;". */
export function decodeReferences(text: string): string {
  if (!text.includes('&')) return text;
  return text.replace(REFERENCE, (written, hex?: string, decimal?: string, name?: string) => {
    const character = name ? (NAMED.get(name) ?? NAMED.get(name.toLowerCase())) : characterAt(hex ? Number.parseInt(hex, 16) : Number(decimal));
    return character ?? written;
  });
}

const BEGUN = /&(?:#(?:x[\da-f]*|\d*)|[a-z]*\d*)$/i;
const LONGEST = 10;

/** Where a reference begins that the end of the text has not finished. Otherwise the text's length. */
export function unfinishedReference(text: string): number {
  const begun = BEGUN.exec(text.slice(-LONGEST))?.[0];
  if (begun === undefined) return text.length;
  const name = begun.slice(1).toLowerCase();
  const isPossible = name.startsWith('#') || [...NAMED.keys()].some((each) => each.toLowerCase().startsWith(name));
  return isPossible ? text.length - begun.length : text.length;
}
