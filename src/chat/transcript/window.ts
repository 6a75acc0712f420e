import { clamp } from '@/foundation/clamp';
import type { Phase } from '@/message/phases';
import { kindOf } from '@/message/steps/known-kinds';
import type { DrawnRow } from '@/thread-data/merge-rows';

import { isVoiceRow } from './call-items';

// A transcript draws only its last rows. How many depends on how heavy they are to draw.

/** The weight of a full window. */
export const WINDOW_BUDGET = 8000;
/** The weight of the first window of a list that opens unseen, and fills up later. */
export const OPENING_BUDGET = 2700;
/** The weight that is added in one idle moment. */
export const CHUNK_BUDGET = 700;
/** In rows. */
export const WINDOW_LEAST = 2;
export const WINDOW_MOST = 30;

const ROW = 300;
const VOICE_ROW = 40;
const ATTACHMENT = 500;
const LIGHT_PHASE = 80;
const HEAVY_PHASE = 900;

function isLight(phase: Phase): boolean {
  const { isLight: rule = false } = kindOf(phase);
  return typeof rule === 'function' ? rule(phase) : rule;
}

/** About how much work a row is to draw. */
export function rowWeight(row: DrawnRow): number {
  const { message } = row;
  if (isVoiceRow(row)) return VOICE_ROW + message.content.length;
  const own = ROW + message.content.length;
  if (message.role === 'user') return own + ATTACHMENT * (message.attachments?.length ?? 0);
  return message.phases.reduce((sum, phase) => sum + (isLight(phase) ? LIGHT_PHASE : HEAVY_PHASE), own);
}

const clampTo = (rows: readonly DrawnRow[], index: number) => clamp(index, 0, rows.length);

/** Where the window begins that ends before `end`. The row that fills the budget is inside. */
export function windowStart(rows: readonly DrawnRow[], end: number, budget = WINDOW_BUDGET): number {
  const last = clampTo(rows, end);
  let start = last;
  let weight = 0;
  while (start > 0 && last - start < WINDOW_MOST && (last - start < WINDOW_LEAST || weight < budget)) {
    start -= 1;
    weight += rowWeight(rows[start]!);
  }
  return start;
}

/** Where the window begins one chunk further up, but not above the floor. */
export function chunkStart(rows: readonly DrawnRow[], from: number, floor: number): number {
  let start = clampTo(rows, from);
  let weight = 0;
  while (start > floor && weight < CHUNK_BUDGET) {
    start -= 1;
    weight += rowWeight(rows[start]!);
  }
  return start;
}

/** A message rests at the top: far more above it than a full window goes. */
export function windowOverSent(rows: readonly DrawnRow[], start: number, sent: number): number {
  return start < windowStart(rows, sent, 2 * WINDOW_BUDGET) ? windowStart(rows, sent) : start;
}

/** Rows have arrived: a list at its end lets go of what has become too much at the top. */
export function windowAfterArrivals(rows: readonly DrawnRow[], start: number, followsEnd: boolean): number {
  if (!followsEnd || rows.length - start <= WINDOW_MOST) return start;
  return Math.max(start, windowStart(rows, rows.length));
}
