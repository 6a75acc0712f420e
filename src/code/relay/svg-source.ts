import { decodeText, fromBase64 } from '@/foundation/codecs';

const SVG = /^data:image\/svg\+xml(?:;charset=[^;,]*)?(;base64)?,(.*)$/is;

/** The text of the SVG picture that a data address holds. */
export function svgSourceOf(address: string): string | undefined {
  const [, base64, data] = SVG.exec(address) ?? [];
  if (data === undefined) return undefined;
  try {
    return base64 ? decodeText(fromBase64(data)) : decodeURIComponent(data);
  } catch {
    return undefined;
  }
}
