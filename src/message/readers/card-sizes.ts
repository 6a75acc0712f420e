/*
 * Groups the card measurements on a server row by card key, and looks up frame heights among the
 * sizes measured for one card. Visuals keep a list of sizes for each key, the shape that the two
 * height functions take; diagrams keep a single size. An unreadable entry is skipped without
 * losing the rest.
 */
import { record, text } from '@/foundation/readers';
import { readSize, type CardSizes, type Size } from '../measured-sizes';

import type { ServerRow } from '../server-row';

/** Measurements this close to a known one are the same. */
const WIDTH_SLOP = 2;
const HEIGHT_SLOP = 4;

/** What other phones measured of the cards in a message. */
export function collectCardSizes({
  sealed,
  cardSizes,
}: Pick<ServerRow, 'sealed' | 'cardSizes'>): CardSizes | undefined {
  if (sealed || !Array.isArray(cardSizes)) return undefined;
  const visuals = new Map<string, Size[]>();
  const diagrams = new Map<string, Size>();
  for (const entry of cardSizes) {
    const { kind, key, width, height } = record(entry) ?? {};
    const name = text(key);
    const size = readSize(width, height);
    if (!name || !size) continue;
    // Repeated visuals add up in the order they arrive, while a later diagram replaces an earlier
    // one with the same key.
    if (kind === 'visual') visuals.set(name, [...(visuals.get(name) ?? []), size]);
    if (kind === 'diagram') diagrams.set(name, size);
  }
  if (visuals.size + diagrams.size === 0) return undefined;
  return { visuals: Object.fromEntries(visuals), diagrams: Object.fromEntries(diagrams) };
}

/** The height that a frame took at the width nearest to this one. */
export function nearestHeight(sizes: readonly Size[] | undefined, width: number | undefined): number | undefined {
  const [first, ...others] = sizes ?? [];
  // Without a usable width the first measurement stands in; an empty list gives undefined.
  if (!first || !width || width < 0) return first?.height;
  const away = (size: Size) => Math.abs(size.width - width);
  // The strict comparison lets the earlier size win a tie: at 355, widths 320 and 390 are both 35
  // away, so 320 is taken.
  return others.reduce((nearest, size) => (away(size) < away(nearest) ? size : nearest), first).height;
}

export function isNewFrameHeight(sizes: readonly Size[] | undefined, width: number, height: number): boolean {
  // Both limits are inclusive and must hold for the same size. With 320×700 and 390×500 known,
  // 320×500 is still new.
  const isKnown = (size: Size) =>
    Math.abs(size.width - width) <= WIDTH_SLOP && Math.abs(size.height - height) <= HEIGHT_SLOP;
  return width > 0 && height > 0 && !sizes?.some(isKnown);
}
