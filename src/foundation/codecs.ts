import { codePageUnits } from '@/platform/code-pages';

import { likelyEncoding } from './likely-encoding';

/** Bytes and texts. Long texts are built from chunks that are joined once: one `+=` a byte takes minutes on a phone. */
const CHUNK = 4096;

const REPLACEMENT = 0xfffd;

/** The text of these 16-bit units. */
function textOfUnits(units: Uint8Array | Uint16Array): string {
  const chunks: string[] = [];
  for (let start = 0; start < units.length; start += CHUNK) {
    // Spreading the units would copy them into a list first, which takes several times as long.
    chunks.push(String.fromCharCode.apply(null, units.subarray(start, start + CHUNK) as unknown as number[]));
  }
  return chunks.join('');
}

/** One character a byte, its code the byte's value. */
export const binaryString = (bytes: Uint8Array): string => textOfUnits(bytes);

// Base64

const ALPHABET = new TextEncoder().encode('ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/');
const PADDING = 0x3d;

/** The six bits of a character of either alphabet, by its code. */
const SIX_BITS = new Map<number, number>([...ALPHABET].map((code, bits) => [code, bits]));
SIX_BITS.set(0x2d, 62).set(0x5f, 63); // "-" and "_" of the URL-safe alphabet

const SIX_BITS_BY_CODE = Int8Array.from({ length: 128 }, (_, code) => SIX_BITS.get(code) ?? -1);

export function toBase64(bytes: Uint8Array): string {
  const out = new Uint8Array(Math.ceil(bytes.length / 3) * 4).fill(PADDING);
  for (let from = 0, to = 0; from < bytes.length; from += 3, to += 4) {
    const three = (bytes[from]! << 16) | ((bytes[from + 1] ?? 0) << 8) | (bytes[from + 2] ?? 0);
    out[to] = ALPHABET[three >> 18]!;
    out[to + 1] = ALPHABET[(three >> 12) & 63]!;
    if (from + 1 < bytes.length) out[to + 2] = ALPHABET[(three >> 6) & 63]!;
    if (from + 2 < bytes.length) out[to + 3] = ALPHABET[three & 63]!;
  }
  return textOfUnits(out);
}

/** Takes the standard and the URL-safe alphabet and skips every other character. */
export function fromBase64(text: string): Uint8Array<ArrayBuffer> {
  const out = new Uint8Array(Math.floor((text.length * 3) / 4));
  let length = 0;
  let gathered = 0;
  let count = 0;
  for (let i = 0; i < text.length; i += 1) {
    const bits = SIX_BITS_BY_CODE[text.charCodeAt(i)] ?? -1;
    if (bits < 0) continue;
    gathered = ((gathered << 6) | bits) & 0xffff;
    count += 6;
    if (count < 8) continue;
    count -= 8;
    out[length] = gathered >> count;
    length += 1;
  }
  return length === out.length ? out : out.slice(0, length);
}

// Text encodings

export const encodeUtf8 = (text: string): Uint8Array<ArrayBuffer> => new TextEncoder().encode(text);

/** Never fails: bad input is replaced, and an unknown label is read as Windows-1252. */
export function decodeText(bytes: Uint8Array, label = 'utf-8'): string {
  const name = label.trim().toLowerCase();
  // Some engines read it as ISO 8859-1, which has no “quotes”.
  const platform = name === 'windows-1252' ? undefined : platformDecoder(name || 'utf-8');
  return platform?.decode(bytes) ?? ownDecoder(name)(bytes);
}

/** Where a page, a style sheet or a script names its encoding. */
const NAMED = /(?:charset|coding)\s*["'=:]\s*["']?([\w-]+)/i;

/**
 * Goes by the byte-order mark. Without one the text is UTF-8, unless that makes no sense of it: then it is what it says, or
 * what makes words of it.
 */
export function decodeTextFile(bytes: Uint8Array): string {
  const [first, second, third] = bytes;
  if (first === 0xef && second === 0xbb && third === 0xbf) return decodeText(bytes.subarray(3));
  if (first === 0xff && second === 0xfe) return decodeUtf16(bytes.subarray(2), u16);
  if (first === 0xfe && second === 0xff) return decodeUtf16(bytes.subarray(2), u16be);
  const text = decodeText(bytes);
  const units = text.includes('\0') && utf16Of(bytes.subarray(0, CHUNK));
  if (units) return decodeUtf16(bytes, units);
  // Old Japanese texts are all in ASCII, and say in such signs where it stands for other letters.
  if (text.includes('\u001b$B')) return decodeText(bytes, 'iso-2022-jp');
  // One broken letter among many doesn't make it another encoding.
  const count = (letters: RegExp) => text.match(letters)?.length ?? 0;
  const isBroken = text.includes('\ufffd') && count(/\ufffd/g) > count(/[^\0-\x7f\ufffd]/g);
  if (!isBroken) return text;
  const [, named = ''] = NAMED.exec(text.slice(0, CHUNK)) ?? [];
  return named === '' || /^utf/i.test(named) ? decodeUnnamed(bytes) : decodeText(bytes, named);
}

/** Reads a text that says nowhere how it is written. What is neither UTF-8 nor Russian or Japanese is of the West. */
export function decodeUnnamed(bytes: Uint8Array, western = decodeCp1252): string {
  const text = decodeText(bytes);
  if (!text.includes('\ufffd')) return text;
  const label = likelyEncoding(bytes, decodeText);
  return label ? decodeText(bytes, label) : western(bytes);
}

/** The order of the bytes of a text in which every other one is zero, as the Latin letters of UTF-16 have it. */
function utf16Of(bytes: Uint8Array) {
  const zeros = [0, 0];
  bytes.forEach((byte, at) => byte === 0 && zeros[at % 2]!++);
  const [even = 0, odd = 0] = zeros;
  if (Math.max(even, odd) < bytes.length / 4 || Math.min(even, odd) > bytes.length / 100) return undefined;
  return odd > even ? u16 : u16be;
}

/** Phones have a decoder for few labels, or none at all. */
function platformDecoder(label: string): TextDecoder | undefined {
  try {
    return new TextDecoder(label);
  } catch {
    return undefined;
  }
}

function ownDecoder(label: string): (bytes: Uint8Array) => string {
  switch (label) {
    case '':
    case 'utf-8':
    case 'utf8':
    case 'us-ascii':
    case 'ascii':
      return decodeUtf8;
    case 'utf-16le':
    case 'utf-16':
      return (bytes) => decodeUtf16(bytes, u16);
    case 'utf-16be':
      return (bytes) => decodeUtf16(bytes, u16be);
    case 'windows-1252':
    case 'iso-8859-1':
      return decodeCp1252;
    default:
      return (bytes) => {
        const units = codePageUnits(bytes, label);
        return units ? textOfUnits(units) : decodeCp1252(bytes);
      };
  }
}

function decodeUtf8(bytes: Uint8Array): string {
  const units = new Uint16Array(bytes.length);
  let length = 0;
  let at = 0;
  while (at < bytes.length) {
    const lead = bytes[at]!;
    const width = utf8Width(lead);
    if (width === 0 || at + width > bytes.length) {
      units[length++] = REPLACEMENT;
      at += 1;
      continue;
    }
    let code = width === 1 ? lead : lead & (0x7f >> width);
    for (let i = 1; i < width; i += 1) code = (code << 6) | (bytes[at + i]! & 0x3f);
    at += width;
    if (code > 0x10ffff) {
      units[length++] = REPLACEMENT;
    } else if (code > 0xffff) {
      units[length++] = 0xd7c0 + (code >> 10);
      units[length++] = 0xdc00 + (code & 0x3ff);
    } else {
      units[length++] = code;
    }
  }
  return textOfUnits(units.subarray(0, length));
}

/** How many bytes a character takes that begins with this one; 0 when none does. */
function utf8Width(lead: number): number {
  if (lead < 0x80) return 1;
  if (lead < 0xc2 || lead > 0xf4) return 0;
  return lead < 0xe0 ? 2 : lead < 0xf0 ? 3 : 4;
}

/** A last odd byte is dropped. */
function decodeUtf16(bytes: Uint8Array, unitAt: (bytes: Uint8Array, offset: number) => number): string {
  return textOfUnits(Uint16Array.from({ length: bytes.length >> 1 }, (_, i) => unitAt(bytes, i * 2)));
}

/** Windows-1252 from 0x80 to 0x9F; everywhere else it is the same as Unicode. */
const CP1252 =
  '\u20ac\u0081\u201a\u0192\u201e\u2026\u2020\u2021\u02c6\u2030\u0160\u2039\u0152\u008d\u017d\u008f' +
  '\u0090\u2018\u2019\u201c\u201d\u2022\u2013\u2014\u02dc\u2122\u0161\u203a\u0153\u009d\u017e\u0178';

export const cp1252Char = (byte: number): string => CP1252[byte - 0x80] ?? String.fromCharCode(byte);

const decodeCp1252 = (bytes: Uint8Array) =>
  textOfUnits(Uint16Array.from(bytes, (byte) => cp1252Char(byte).charCodeAt(0)));

/** What DOS wrote from 0x80 on. */
const CP437 =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜ¢£¥₧ƒáíóúñÑªº¿⌐¬½¼¡«»░▒▓│┤╡╢╖╕╣║╗╝╜╛┐└┴┬├─┼╞╟╚╔╩╦╠═╬╧╨╤╥╙╘╒╓╫╪┘┌█▄▌▐▀αßΓπΣσµτΦΘΩδ∞φε∩≡±≥≤⌠⌡÷≈°∙·√ⁿ²■\u00a0';

/** Names in older archives are written as DOS did, or as Windows does: those would hold other signs than letters. */
export function decodeDosName(bytes: Uint8Array): string {
  const name = textOfUnits(Uint16Array.from(bytes, (byte) => (byte < 0x80 ? byte : CP437.charCodeAt(byte - 0x80))));
  return /[^\0-\x7fÀ-ÖØ-öø-ÿ]/.test(name) ? decodeCp1252(bytes) : name;
}

// Unsigned integers. Callers make sure that they lie within the bytes.

export const u16 = (bytes: Uint8Array, offset: number): number => bytes[offset]! | (bytes[offset + 1]! << 8);

export const u32 = (bytes: Uint8Array, offset: number): number =>
  (u16(bytes, offset) | (u16(bytes, offset + 2) << 16)) >>> 0;

/** Exact up to 2^53. */
export const u64 = (bytes: Uint8Array, offset: number): number =>
  u32(bytes, offset) + u32(bytes, offset + 4) * 2 ** 32;

export const u16be = (bytes: Uint8Array, offset: number): number => (bytes[offset]! << 8) | bytes[offset + 1]!;

export const u32be = (bytes: Uint8Array, offset: number): number =>
  ((u16be(bytes, offset) << 16) | u16be(bytes, offset + 2)) >>> 0;
