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
  const shown = [...words].map((sign) => SIGNS[shift].get(sign));
  if (shown.every((sign) => sign !== undefined)) return shown.join('');
  // The mark of a note is clear by itself, and so is a brand's.
  if (/^\s*\[|^[^\p{L}\p{N}]*$/u.test(words)) return words;
  return (shift === 'sup' ? '^' : '_') + (/^[\p{L}\p{N}]+$/u.test(words) ? words : `(${words})`);
}
