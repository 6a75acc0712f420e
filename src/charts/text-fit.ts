/** Widths are estimated, never measured: a chart stands whole in its first frame. */
const SLACK = 1.04;
const ELLIPSIS = '…';

/** In font sizes. A later line wins over an earlier one. */
const CLASSES: readonly (readonly [characters: string, width: number])[] = [
  ['abcdefghijklmnopqrstuvwxyz', 0.54],
  ['ABCDEFGHIJKLMNOPQRSTUVWXYZ', 0.68],
  ['0123456789$€£¥', 0.62],
  ['-°', 0.42],
  ['mwMW%@', 0.86],
  ["ijlftrI.,:;'!|()[] ", 0.3],
];
const WIDTHS = new Map(CLASSES.flatMap(([characters, width]) => [...characters].map((one) => [one, width] as const)));
/** From here on characters are as wide as they are high, such as Chinese ones. */
const FIRST_SQUARE = 0x2e80;

const widthOf = (character: string) => WIDTHS.get(character) ?? (character.charCodeAt(0) > FIRST_SQUARE ? 1 : 0.62);

export function textWidth(text: string, size: number): number {
  let width = 0;
  for (const character of text) width += widthOf(character);
  return width * size * SLACK;
}

/** A text, or as much of its beginning as fits with an ellipsis behind it. */
export function fitText(text: string, room: number, size: number): string {
  if (textWidth(text, size) <= room) return text;
  const characters = [...text];
  const shortened = (count: number) => characters.slice(0, count).join('').trimEnd() + ELLIPSIS;
  let low = 0;
  let high = characters.length;
  while (low < high) {
    const middle = Math.ceil((low + high) / 2);
    if (textWidth(shortened(middle), size) <= room) low = middle;
    else high = middle - 1;
  }
  return shortened(low);
}

/** Names that share one room: that of the widest, or the limit. */
export function fitNames(names: readonly string[], limit: number, size: number) {
  const widest = names.reduce((width, name) => Math.max(width, textWidth(name, size)), 0);
  const room = Math.min(Math.ceil(widest), Math.floor(limit));
  return { room, fitted: names.map((name) => fitText(name, room, size)) };
}
