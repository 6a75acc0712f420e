import { fromBase64 } from '@/foundation/codecs';

/** Characters that are decoded at a time. */
const PIECE = 65_536;

/** Each character is one byte. */
function bytesOf(text: string): Uint8Array {
  const bytes = new Uint8Array(text.length);
  for (let at = 0; at < text.length; at++) bytes[at] = text.charCodeAt(at);
  return bytes;
}

export const quotedPrintable = (text: string) =>
  bytesOf(
    text.replace(/=(?:([\da-f]{2})|\r?\n)/gi, (_, hex?: string) => (hex ? String.fromCharCode(parseInt(hex, 16)) : '')),
  );

/** Where to cut, so that no "=" is torn from what belongs to it. */
function pieceEnd(text: string, start: number): number {
  const end = Math.min(start + PIECE, text.length);
  const mark = text.slice(end - 2, end).indexOf('=');
  return mark < 0 || end === text.length ? end : end - 2 + mark;
}

/** The bytes of what was written as text for its way, for `inPieces`. Whatever has no encoding holds one byte a character. */
export function* transferred(text: string, encoding = ''): Generator<void, Uint8Array> {
  const isBase64 = encoding === 'base64';
  const decode = isBase64 ? fromBase64 : encoding === 'quoted-printable' ? quotedPrintable : bytesOf;
  const bytes = new Uint8Array(text.length);
  let length = 0;
  let rest = '';
  for (let start = 0; start < text.length; ) {
    const end = pieceEnd(text, start);
    let piece = text.slice(start, end);
    if (isBase64) {
      piece = rest + piece.replace(/[^\w+/-]+/g, '');
      // Four characters make three bytes.
      const whole = end === text.length ? piece.length : piece.length - (piece.length % 4);
      rest = piece.slice(whole);
      piece = piece.slice(0, whole);
    }
    const decoded = decode(piece);
    bytes.set(decoded, length);
    length += decoded.length;
    start = end;
    yield;
  }
  return bytes.subarray(0, length);
}
