import { svgSourceOf } from '@/code/relay/svg-source';

/** What an icon tile is drawn of. */
export type TilePicture =
  | { emoji: string }
  /** The text of an SVG picture. */
  | { svg: string }
  /** A picture file in base64. */
  | { encoded: string };

/** Goes up when tiles are drawn in another way, so that every one is drawn anew. */
const DRAWING = 2;

const EMOJI = 'emoji:';
const SVG = /^data:image\/svg\+xml[;,]/i;
const PICTURE = /^data:image\/[^;,]+;base64,(.*)$/is;

export const emojiSource = (emoji: string) => EMOJI + emoji;

/** Reads "emoji:" with an emoji, or a picture's data address. */
export function pictureOf(source: string): TilePicture | null {
  if (source.toLowerCase().startsWith(EMOJI)) return { emoji: source.slice(EMOJI.length) };
  if (SVG.test(source)) {
    const svg = svgSourceOf(source);
    return svg === undefined ? null : { svg };
  }
  const encoded = PICTURE.exec(source)?.[1];
  return encoded === undefined ? null : { encoded };
}

/** Short, and another one for nearly every other source. */
export function fingerprint(source: string): string {
  let hash = 5381;
  for (let at = 0; at < source.length; at += 1) hash = (Math.imul(hash, 33) ^ source.charCodeAt(at)) >>> 0;
  return `${DRAWING}:${source.length}:${hash.toString(36)}`;
}
