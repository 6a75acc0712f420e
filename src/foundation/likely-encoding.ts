/**
 * Words in these letters show that a text was read as it was written: in another encoding they come out as scattered signs.
 * Few Russian texts have such a Japanese word, but many Japanese ones look like Russian words.
 */
const SCRIPTS: { words: RegExp; common: RegExp; least: number; labels: string[] }[] = [
  { words: /[\u3041-\u30fe]{2,}/g, common: /./g, least: 0.1, labels: ['shift_jis', 'euc-jp'] },
  // Most Russian words have these letters. One encoding makes rarer ones of another's, and of a row of umlauts.
  { words: /[а-яёєіїґ]{3,}/gi, common: /[оеаинтсрвл]/gi, least: 0.35, labels: ['windows-1251', 'koi8-u', 'ibm866'] },
];

const SAMPLE = 8192;

const count = (text: string, letters: RegExp) => text.match(letters)?.length ?? 0;

/** The encoding that makes Russian or Japanese words of bytes that are no UTF-8; nothing if none does. */
export function likelyEncoding(bytes: Uint8Array, decode: (bytes: Uint8Array, label: string) => string): string | undefined {
  const start = bytes.findIndex((byte) => byte >= 0x80);
  const sample = bytes.subarray(start, start + SAMPLE);
  for (const { words, common, least, labels } of SCRIPTS) {
    let best: { label?: string; sense: number } = { sense: 0 };
    for (const label of labels) {
      const text = decode(sample, label);
      const found = text.match(words)?.join('') ?? '';
      const known = count(found, common);
      const sense = found.length + known;
      if (sense > best.sense && known > least * count(text, /[^\0-\x7f]/g)) best = { label, sense };
    }
    if (best.label) return best.label;
  }
  return undefined;
}
