/*
 * Remembers sizes by stage key and whole drawings by source, for as long as the module lives or
 * until sign-out. Sizes are small, so far more of them are kept than drawings, and a diagram's
 * size can still be known after its drawing is gone.
 */
import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';

import type { Drawing } from './drawing';
import type { Size } from './views';

const MOST_STAGES = 64;
const MOST_DRAWINGS = 12;

/** By stage key: a drawing's own size, and the size that its card gave it last. */
const stages = new Map<string, { size: Size; stage: Size }>();
/** By source. */
const drawings = new Map<string, Drawing>();

forgetOnSignOut('diagrams', () => {
  stages.clear();
  drawings.clear();
});

const isSame = (a: Size, b: Size) => a.width === b.width && a.height === b.height;

export function rememberStage(key: string, { width, height }: Size, stageWidth: number, stageHeight: number): void {
  // Copies just the two numbers: the card passes a whole `Drawing`, which would otherwise be held
  // here beyond its place among the 12.
  const entry = { size: { width, height }, stage: { width: stageWidth, height: stageHeight } };
  const before = stages.get(key);
  if (before && isSame(before.size, entry.size) && isSame(before.stage, entry.stage)) return;
  // A `Map` leaves a key that is set again in its old place, so it is deleted first to become the
  // newest.
  stages.delete(key);
  stages.set(key, entry);
  dropOldest(stages, MOST_STAGES);
}

const rememberedSize = (key: string): Size | null => stages.get(key)?.size ?? null;
export const rememberedStage = (key: string): Size | null => stages.get(key)?.stage ?? null;

export function keepDrawing(source: string, drawing: Drawing): void {
  drawings.delete(source);
  drawings.set(source, drawing);
  dropOldest(drawings, MOST_DRAWINGS);
}

/** In any look, unless one is asked for. */
export function keptDrawing(source: string, lookId?: string): Drawing | null {
  const drawing = drawings.get(source);
  return drawing && (lookId === undefined || drawing.lookId === lookId) ? drawing : null;
}

export function knownSize(key: string | null, drawing: Drawing | null): Size | null {
  // The drawing at hand wins over the remembered size.
  if (drawing) return { width: drawing.width, height: drawing.height };
  return key === null ? null : rememberedSize(key);
}
