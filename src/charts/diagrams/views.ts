import { clamp } from '@/foundation/clamp';

export interface Size {
  width: number;
  height: number;
}

/** How a drawing lies in its box: its scale, and where its upper left corner is. */
export interface DiagramView {
  k: number;
  x: number;
  y: number;
}

interface Point {
  x: number;
  y: number;
}

/** Around a drawing that fits into its box. */
const FIT_MARGIN = 16;
export const STAGE_MIN = 160;
const STAGE_MAX = 540;
/** A drawing may be enlarged to so many times its natural size, or the size at which it fits. */
const ZOOM = 4;

/** How high a card shows a drawing. */
export function stageHeight(size: Size, width: number): number {
  const inner = Math.max(width - 2 * FIT_MARGIN, 1);
  const scale = Math.min(1, inner / size.width);
  return clamp(Math.round(size.height * scale) + 2 * FIT_MARGIN, STAGE_MIN, STAGE_MAX);
}

/** The view at rest: whole, in the middle, and never enlarged. */
export function fitView(size: Size, box: Size): DiagramView {
  const room = (length: number) => Math.max(length - 2 * FIT_MARGIN, 1);
  const k = Math.min(1, room(box.width) / size.width, room(box.height) / size.height);
  return {
    k,
    x: Math.round((box.width - size.width * k) / 2),
    y: Math.round((box.height - size.height * k) / 2),
  };
}

const zoomLimits = (fit: DiagramView) => ({ min: fit.k, max: Math.max(ZOOM, fit.k * ZOOM) });

/** How far a drawing can be dragged: until an edge lies a margin inside of the box. A smaller one stays in the middle. */
export function panLimits(size: Size, box: Size, k: number) {
  const limits = (length: number, room: number): [number, number] => {
    if (length + 2 * FIT_MARGIN > room) return [room - length - FIT_MARGIN, FIT_MARGIN];
    const middle = Math.round((room - length) / 2);
    return [middle, middle];
  };
  const [minX, maxX] = limits(size.width * k, box.width);
  const [minY, maxY] = limits(size.height * k, box.height);
  return { minX, maxX, minY, maxY };
}

/** What lies under the point stays there. */
export const zoomAbout = (view: DiagramView, point: Point, factor: number): DiagramView => ({
  k: view.k * factor,
  x: point.x - (point.x - view.x) * factor,
  y: point.y - (point.y - view.y) * factor,
});

/** The nearest view within all limits. */
export function settledView(
  view: DiagramView,
  size: Size,
  box: Size,
  fit: DiagramView,
  focus: Point = { x: box.width / 2, y: box.height / 2 },
): DiagramView {
  const { min, max } = zoomLimits(fit);
  const k = clamp(view.k, min, max);
  const { x, y } = k === view.k ? view : zoomAbout(view, focus, k / view.k);
  const { minX, maxX, minY, maxY } = panLimits(size, box, k);
  return { k, x: clamp(x, minX, maxX), y: clamp(y, minY, maxY) };
}

export const sameView = (a: DiagramView, b: DiagramView) =>
  Math.abs(a.k - b.k) < 0.001 && Math.abs(a.x - b.x) < 0.5 && Math.abs(a.y - b.y) < 0.5;
