import { clamp } from '@/foundation/clamp';
import { lerp } from '@/foundation/lerp';
import type { Rect } from '@/platform/view-rects';

import type { PictureFit } from '../picture-viewer';

/** Where the viewer's pictures stand and how far they may go. All in points of the window; runs on both threads. */

export interface Screen {
  width: number;
  height: number;
}

export const MAX_ZOOM = 4;
export const RUBBER = 0.55;
/** Between neighbouring pages. */
export const PAGE_GAP = 24;
export const SETTLE_SPRING = { damping: 28, stiffness: 260, mass: 1 } as const;

/** A picture that is dragged down further than this, or flung, is let go of. */
const DISMISS_DISTANCE = 110;
const DISMISS_SPEED = 900;
/** The stage is clear once a picture is dragged away by this share of the window's height. */
const DISMISS_SPAN = 0.4;

/** What a drag of one finger does. */
export const Mode = { Idle: 0, Paging: 1, Dismissing: 2, Panning: 3 } as const;

/** The visible part of a way beyond a bound. It never reaches `span`. */
export function rubber(past: number, span: number): number {
  'worklet';
  if (span <= 0) return 0;
  const sign = past < 0 ? -1 : 1;
  return sign * (1 - 1 / ((Math.abs(past) * RUBBER) / span + 1)) * span;
}

export function rubberClamp(value: number, min: number, max: number, span: number): number {
  'worklet';
  if (value < min) return min + rubber(value - min, span);
  return value > max ? max + rubber(value - max, span) : value;
}

/** Where a picture of this ratio of width to height stands whole in the window. */
export function fitRect(ratio: number | undefined, { width: across, height: down }: Screen): Rect {
  'worklet';
  const shape = ratio !== undefined && ratio > 0 && Number.isFinite(ratio) ? ratio : 1;
  const width = Math.min(across, down * shape);
  const height = width / shape;
  return { x: (across - width) / 2, y: (down - height) / 2, width, height };
}

/** How far a zoomed picture may be moved either way without a gap at an edge. */
export function panBounds(fit: Rect | undefined, zoom: number, screen: Screen): { x: number; y: number } {
  'worklet';
  if (!fit) return { x: 0, y: 0 };
  return {
    x: Math.max(0, (fit.width * zoom - screen.width) / 2),
    y: Math.max(0, (fit.height * zoom - screen.height) / 2),
  };
}

/** Fills the window. */
export function doubleTapZoom(fit: Rect, screen: Screen): number {
  'worklet';
  const fill = Math.max(screen.width / fit.width, screen.height / fit.height);
  return clamp(Math.max(2, fill), 1, MAX_ZOOM);
}

/** The box of a thumbnail, and how it shows its picture. */
export interface Thumbnail extends Rect {
  radius: number;
  contentFit: PictureFit;
}

/**
 * The frame of a picture on its way from its thumbnail to its place. It crops a canvas as large as the window, so that
 * the picture sets out cropped as the thumbnail has it.
 */
export function flightFrame(start: Thumbnail, fit: Rect, progress: number) {
  'worklet';
  const scales = [start.width / fit.width, start.height / fit.height] as const;
  const startScale = start.contentFit === 'contain' ? Math.min(...scales) : Math.max(...scales);
  return {
    left: lerp(start.x, fit.x, progress),
    top: lerp(start.y, fit.y, progress),
    width: lerp(start.width, fit.width, progress),
    height: lerp(start.height, fit.height, progress),
    borderRadius: start.radius * (1 - progress),
    scale: lerp(startScale, 1, progress),
  };
}

export function onScreen(box: Rect, screen: Screen): boolean {
  'worklet';
  return (
    box.width > 0 &&
    box.height > 0 &&
    box.x < screen.width &&
    box.x + box.width > 0 &&
    box.y < screen.height &&
    box.y + box.height > 0
  );
}

export function shouldDismiss(distance: number, velocity: number): boolean {
  'worklet';
  return distance > DISMISS_DISTANCE || (distance > 0 && velocity > DISMISS_SPEED);
}

/** How much of the stage a drag has cleared away. */
export function dismissShare(dragY: number, screenHeight: number): number {
  'worklet';
  return clamp(Math.abs(dragY) / (screenHeight * DISMISS_SPAN));
}
