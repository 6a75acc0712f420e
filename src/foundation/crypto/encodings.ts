import { fromBase64, toBase64 } from '../codecs';

/**
 * Conversions that sealed texts rely on. Unlike those for files they refuse or mark bad input in the same way on every
 * phone, whatever encoders it has.
 */
const CHUNK = 4096;

const REPLACEMENT = 0xfffd;

export const toBase64Url = (bytes: Uint8Array): string =>
  toBase64(bytes).replace(/\+/g, '-').replace(/\//g, '_').replace(/={1,2}$/, '');

/** Takes both alphabets, also mixed, and fails on every other character. */
export function fromBase64Url(text: string): Uint8Array<ArrayBuffer> {
  let end = text.length;
  while (text[end - 1] === '=') end -= 1;
  const digits = text.slice(0, end);
  if (/[^A-Za-z0-9+/_-]/.test(digits)) throw new Error('Not base64.');
  return fromBase64(digits);
}

/** A lone surrogate becomes the replacement character. */
export function utf8(text: string): Uint8Array<ArrayBuffer> {
  const out = new Uint8Array(text.length * 3);
  let length = 0;
  for (let at = 0; at < text.length; at += 1) {
    let code = text.charCodeAt(at);
    if (code >= 0xd800 && code <= 0xdfff) {
      const low = text.charCodeAt(at + 1);
      if (code < 0xdc00 && low >= 0xdc00 && low <= 0xdfff) {
        code = 0x10000 + ((code - 0xd800) << 10) + (low - 0xdc00);
        at += 1;
      } else {
        code = REPLACEMENT;
      }
    }
    if (code < 0x80) {
      out[length++] = code;
      continue;
    }
    if (code < 0x800) {
      out[length++] = 0xc0 | (code >> 6);
    } else {
      if (code < 0x10000) {
        out[length++] = 0xe0 | (code >> 12);
      } else {
        out[length++] = 0xf0 | (code >> 18);
        out[length++] = 0x80 | ((code >> 12) & 0x3f);
      }
      out[length++] = 0x80 | ((code >> 6) & 0x3f);
    }
    out[length++] = 0x80 | (code & 0x3f);
  }
  return out.slice(0, length);
}

/** Reads as browsers do: each broken sequence gives one replacement character. A byte-order mark is kept. */
export function fromUtf8(bytes: Uint8Array): string {
  const units = new Uint16Array(bytes.length);
  let length = 0;
  let at = 0;
  while (at < bytes.length) {
    const lead = bytes[at]!;
    at += 1;
    if (lead < 0x80) {
      units[length++] = lead;
      continue;
    }
    let missing = lead < 0xc2 || lead > 0xf4 ? 0 : lead < 0xe0 ? 1 : lead < 0xf0 ? 2 : 3;
    if (missing === 0) {
      units[length++] = REPLACEMENT;
      continue;
    }
    // Only the first byte behind the lead is bound further: it rules out overlong forms, surrogates and too high codes.
    let least = lead === 0xe0 ? 0xa0 : lead === 0xf0 ? 0x90 : 0x80;
    let most = lead === 0xed ? 0x9f : lead === 0xf4 ? 0x8f : 0xbf;
    let code = lead & (0x3f >> missing);
    for (; missing > 0; missing -= 1) {
      const next = bytes[at];
      if (next === undefined || next < least || next > most) break;
      code = (code << 6) | (next & 0x3f);
      at += 1;
      least = 0x80;
      most = 0xbf;
    }
    if (missing > 0) {
      units[length++] = REPLACEMENT;
    } else if (code > 0xffff) {
      units[length++] = 0xd7c0 + (code >> 10);
      units[length++] = 0xdc00 | (code & 0x3ff);
    } else {
      units[length++] = code;
    }
  }

  const chunks: string[] = [];
  for (let start = 0; start < length; start += CHUNK) {
    chunks.push(String.fromCharCode.apply(null, units.subarray(start, Math.min(start + CHUNK, length)) as unknown as number[]));
  }
  return chunks.join('');
}

/** Takes the same time wherever the two differ. */
export function sameBytes(one: Uint8Array, other: Uint8Array): boolean {
  if (one.length !== other.length) return false;
  let difference = 0;
  for (let at = 0; at < one.length; at += 1) difference |= one[at]! ^ other[at]!;
  return difference === 0;
}

/** Bytes that fill no word are left out. */
export function toInt32s(bytes: Uint8Array): Int32Array<ArrayBuffer> {
  const words = new Int32Array(bytes.length >> 2);
  for (let word = 0, at = 0; word < words.length; word += 1, at += 4) {
    words[word] = (bytes[at]! << 24) | (bytes[at + 1]! << 16) | (bytes[at + 2]! << 8) | bytes[at + 3]!;
  }
  return words;
}

export function bytesOf(words: Int32Array): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(words.length * 4);
  for (let word = 0; word < words.length; word += 1) {
    const value = words[word]!;
    bytes[word * 4] = value >>> 24;
    bytes[word * 4 + 1] = value >>> 16;
    bytes[word * 4 + 2] = value >>> 8;
    bytes[word * 4 + 3] = value;
  }
  return bytes;
}
