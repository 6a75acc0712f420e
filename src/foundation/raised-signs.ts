const signs = (plain: string, shown: string): ReadonlyMap<string, string> =>
  new Map([...plain].map((sign, index) => [sign, [...shown][index]!]));

const SIGNS = {
  sup: signs('0123456789+-−=() abcdefghijklmnoprstuvwxyz', '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁻⁼⁽⁾ ᵃᵇᶜᵈᵉᶠᵍʰⁱʲᵏˡᵐⁿᵒᵖʳˢᵗᵘᵛʷˣʸᶻ'),
  sub: signs('0123456789+-−=() aehijklmnoprstuvx', '₀₁₂₃₄₅₆₇₈₉₊₋₋₌₍₎ ₐₑₕᵢⱼₖₗₘₙₒₚᵣₛₜᵤᵥₓ'),
};

/** What stands raised or lowered in a text. */
export type Shift = keyof typeof SIGNS;

/**
 * Raised or lowered words as plain text, so that no number joins the one before it wherever they are shown, read out or
 * copied. What has no such signs is written as in formulas.
 */
export function shiftedSigns(shift: Shift, words: string): string {
  const core = words.trim();
  if (core && core !== words) return words.replace(core, () => shiftedSigns(shift, core));
  const shown = [...words].map((sign) => SIGNS[shift].get(sign));
  if (shown.every((sign) => sign !== undefined)) return shown.join('');
  // The mark of a note is clear by itself, and so is a brand's.
  if (/^\[|^[^\p{L}\p{N}∞]*$/u.test(words)) return words;
  return (shift === 'sup' ? '^' : '_') + (/^[\p{L}\p{N}∞]+$/u.test(words) ? words : `(${words})`);
}

/** Letters that begin a chapter are moved as well, but they are large. */
const SMALL = /^(?:0?\.\d+r?em|\d\d?(?:\.\d+)?%|(?:xx?-)?small)/;

/** Whether a style raises or lowers the words in it. */
export function shiftOfStyle(style: string): Shift | undefined {
  const rules = new Map(
    style.split(';').map((rule) => {
      const colon = Math.max(rule.indexOf(':'), 0);
      return [rule.slice(0, colon).trim().toLowerCase(), rule.slice(colon + 1).trim().toLowerCase()];
    }),
  );
  const align = rules.get('vertical-align') ?? '';
  if (/^su[bp]/.test(align)) return align.startsWith('sub') ? 'sub' : 'sup';
  if (!SMALL.test(rules.get('font-size') ?? '')) return undefined;
  const up = parseFloat(align) || (rules.get('position') === 'relative' ? -parseFloat(rules.get('top') ?? '') : 0);
  return up > 0 ? 'sup' : up < 0 ? 'sub' : undefined;
}
