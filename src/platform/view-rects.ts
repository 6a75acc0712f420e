import type { HostInstance } from 'react-native';

/** In points. */
export interface Rect {
  x: number;
  y: number;
  width: number;
  height: number;
}

type DrawnView = Pick<HostInstance, 'getBoundingClientRect'>;

// `measure` and its like answer only a moment later in a browser. This call answers at once everywhere.

/** Where a view stands in the window, or null when it is not drawn. */
export function windowRectNow(view: DrawnView): Rect | null {
  const { x, y, width, height } = view.getBoundingClientRect();
  return x === 0 && y === 0 && width === 0 && height === 0 ? null : { x, y, width, height };
}

/** Where a view stands in one of its ancestors. */
export function rectInNow(view: DrawnView, ancestor: DrawnView): Rect | null {
  const rect = windowRectNow(view);
  const outer = windowRectNow(ancestor);
  return rect && outer && { ...rect, x: rect.x - outer.x, y: rect.y - outer.y };
}

export const heightNow = (view: DrawnView) => windowRectNow(view)?.height ?? null;
