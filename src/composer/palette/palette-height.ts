interface Room {
  /** In points, as all of them. */
  windowHeight: number;
  /** What the bar at the top takes. */
  top: number;
  /** From the window's bottom to the composer. */
  bottom: number;
  composer: number;
  rows: number;
  rowHeight: number;
}

const MARGIN = 12;

/** The list is as high as its rows, but leaves the top bar free. One row always shows. */
export function paletteHeight({ windowHeight, top, bottom, composer, rows, rowHeight }: Room): number {
  'worklet';
  const room = windowHeight - top - bottom - composer - MARGIN;
  return Math.min(rowHeight * rows, Math.max(rowHeight, room));
}
