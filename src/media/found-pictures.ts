/*
 * Works out the measures of the grid of found images, and turns search results into the records
 * that the picture viewer takes.
 */
import { addressOf } from '@/foundation/web-address';
import type { PhaseOf } from '@/message/phases';

import { siteOf } from './classify-link';
import type { ViewerImage } from './picture-viewer';

type FoundImage = NonNullable<PhaseOf<'imageSearch'>['results']>[number];

export const WIDEST_GRID = 560;
export const GRID_GAP = 6;
/** Narrower grids have a column less. */
const FOUR_COLUMNS_FROM = 400;

export function gridOf(width: number) {
  const columns = width < FOUR_COLUMNS_FROM ? 3 : 4;
  // There is one gap fewer than there are columns: a width of 390 gives (390 - 12) / 3 = 126, and
  // a height of 94.5 rounded to 95. Rounding down keeps a row from growing wider than the grid and
  // wrapping early.
  const across = Math.floor((width - GRID_GAP * (columns - 1)) / columns);
  return { columns, tile: { width: across, height: Math.round((across * 3) / 4) } };
}

function siteName(url: string): string {
  const address = addressOf(url);
  return address ? siteOf(address) : url;
}

/** What was found, as the viewer shows it. */
export const foundPictures = (found: readonly FoundImage[]): ViewerImage[] =>
  found.map(({ url, title, sourceUrl, width, height }) => {
    // Also compared with the title, since a caption that only repeats the site's name is left out.
    const name = siteName(sourceUrl);
    return {
      url,
      ...(title && title !== name && { caption: title }),
      source: { name, url: sourceUrl },
      ...(width && height && { width, height }),
    };
  });
