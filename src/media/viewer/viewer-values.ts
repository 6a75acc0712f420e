import { useEffect, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { makeMutable } from 'react-native-reanimated';
import { scheduleOnUI } from 'react-native-worklets';

import { clamp } from '@/foundation/clamp';
import { isReducedMotion } from '@/foundation/reduced-motion';
import type { Rect } from '@/platform/view-rects';

import type { ViewerOrigin } from '../picture-viewer';
import { dismissShare, fitRect, Mode, panBounds, type Screen, type Thumbnail } from './geometry';

const RADIUS = 12;

const startOf = (origin: ViewerOrigin | undefined): Thumbnail => ({
  x: origin?.x ?? 0,
  y: origin?.y ?? 0,
  width: origin?.width ?? 0,
  height: origin?.height ?? 0,
  radius: origin?.radius ?? RADIUS,
  contentFit: origin?.contentFit ?? 'cover',
});

export function makeValues(index: number, origin: ViewerOrigin | undefined, fits: readonly Rect[], screen: Screen) {
  return {
    /** The course of the opening, from 0 to 1, and back when closing. */
    shown: makeMutable(0),
    /** The opening flies out of the thumbnail, and the closing may fly back. */
    grows: makeMutable(origin !== undefined && !isReducedMotion()),
    from: makeMutable(startOf(origin)),
    /** The opening has ended: gestures may act. */
    ready: makeMutable(false),
    closing: makeMutable(false),
    /** What a drag had left of the stage when the closing began. */
    closeDim: makeMutable(1),
    /** The pager's place, in pages. */
    position: makeMutable(index),
    /** The page that gestures act on. */
    active: makeMutable(index),
    zoom: makeMutable(1),
    panX: makeMutable(0),
    panY: makeMutable(0),
    /** What the finger asks for, of which the bounds leave less. */
    rawPanX: makeMutable(0),
    rawPanY: makeMutable(0),
    dragX: makeMutable(0),
    dragY: makeMutable(0),
    mode: makeMutable<number>(Mode.Idle),
    /** Where each picture stands unzoomed. */
    fits: makeMutable(fits),
    screen: makeMutable(screen),
  };
}

export type ViewerValues = ReturnType<typeof makeValues>;

/** What fingers can move, and what becomes of it when they let go. */
export interface Movable extends ViewerValues {
  /** To the page nearest to `target`, at a velocity in pages a second. */
  settlePage(target: number, velocity: number): void;
  /** The picture was dragged or pinched away. */
  close(): void;
}

export function keepWithin({ screen, fits, zoom, panX, panY, rawPanX, rawPanY, active }: ViewerValues) {
  'worklet';
  const bounds = panBounds(fits.get()[active.get()], zoom.get(), screen.get());
  panX.set(clamp(panX.get(), -bounds.x, bounds.x));
  panY.set(clamp(panY.get(), -bounds.y, bounds.y));
  rawPanX.set(panX.get());
  rawPanY.set(panY.get());
}

/** A turned phone keeps the pictures' shapes, and a zoomed picture within its new bounds. */
function resize(values: ViewerValues, next: Screen) {
  'worklet';
  const { screen, fits } = values;
  const { width, height } = screen.get();
  if (width === next.width && height === next.height) return;
  screen.set(next);
  fits.set(fits.get().map((fit) => fitRect(fit.width / fit.height, next)));
  keepWithin(values);
}

/** The moving state of one viewer, made once and shared with the UI thread. */
export function useViewerValues(index: number, origin: ViewerOrigin | undefined, ratios: readonly (number | undefined)[]) {
  const { width, height } = useWindowDimensions();
  const [values] = useState(() => {
    const screen = { width, height };
    return makeValues(index, origin, ratios.map((ratio) => fitRect(ratio, screen)), screen);
  });
  useEffect(() => scheduleOnUI(resize, values, { width, height }), [values, width, height]);
  return values;
}

/** How much of the stage is there. */
export function stageOpacity({ closing, shown, closeDim, dragY, screen }: StageValues): number {
  'worklet';
  return shown.get() * (closing.get() ? closeDim.get() : 1 - dismissShare(dragY.get(), screen.get().height));
}

type StageValues = Pick<ViewerValues, 'closing' | 'shown' | 'closeDim' | 'dragY' | 'screen'>;
