import { clamp } from '@/foundation/clamp';
import type { ChartSpec } from '@/message/readers/chart';

import { tickTexts } from './number-text';
import type { TextMark } from './plot-frame';
import { fitText, textWidth } from './text-fit';

/** Evenly spaced round values. */
interface NiceAxis {
  min: number;
  max: number;
  ticks: readonly number[];
}

/** The stretch within which texts must stay. */
interface Bounds {
  min: number;
  max: number;
}

/** From a value to its position. */
export type Scale = (value: number) => number;

const TICK_CLEARANCE = 10;
const CATEGORY_CLEARANCE = 16;
/** Of a tick: enough for every chart, and too few for 0.30000000000000004. */
const SIGNIFICANT = 12;

const axisOf = (ticks: readonly number[]): NiceAxis => ({ min: ticks[0] ?? 0, max: ticks.at(-1) ?? 0, ticks });

/** `count` is how many intervals are wished for. */
export function niceAxis(low: number, high: number, count = 4, whole = false): NiceAxis {
  const ends = [low, high].map((end) => (Number.isFinite(end) ? end : 0));
  let from = Math.min(...ends);
  let to = Math.max(...ends);
  if (from === to) {
    const pad = from === 0 ? 1 : Math.abs(from) / 10;
    from -= pad;
    to += pad;
  }
  const step = niceStep((to - from) / Math.max(count, 1), whole);
  // The range is beyond what numbers can divide.
  if (!(step > 0 && step < Infinity)) return axisOf([from, to]);

  const first = Math.floor(from / step + 1e-9);
  const steps = Math.ceil(to / step - 1e-9) - first;
  const ticks: number[] = [];
  for (let index = 0; index <= steps; index += 1) {
    const tick = rounded((first + index) * step, step);
    // Numbers of 16 digits and more have gaps between them.
    if (tick !== ticks.at(-1)) ticks.push(tick);
  }
  return axisOf(ticks);
}

function niceStep(raw: number, whole: boolean): number {
  const magnitude = 10 ** Math.floor(Math.log10(raw));
  const fraction = raw / magnitude;
  const multipliers = whole && magnitude < 10 ? [1, 2, 5] : [1, 2, 2.5, 5];
  const step = magnitude * (multipliers.find((multiplier) => fraction <= multiplier) ?? 10);
  return whole ? Math.max(step, 1) : step;
}

/** Ticks that lie close together far from 0 need more digits to stay apart. */
function rounded(tick: number, step: number): number {
  const digits = tick === 0 ? 0 : Math.ceil(Math.log10(Math.abs(tick) / step)) + 3;
  return Number(tick.toPrecision(clamp(digits, SIGNIFICANT, 21)));
}

export function scaleLinear({ min, max }: NiceAxis, from: number, to: number): Scale {
  const span = max - min || 1;
  return (value) => from + ((value - min) / span) * (to - from);
}

/** Where a rule one point wide covers exactly one row or column of points. */
export const crisp = (position: number) => Math.round(position) + 0.5;

/** The baseline of a text that stands centred on a height. */
export const baselineFor = (y: number, size: number) => y + 0.35 * size;

/** The texts of an axis that goes up, which end at `x`. */
export function upAxisTexts({ ticks }: NiceAxis, spec: ChartSpec, size: number) {
  const texts = tickTexts(ticks, spec);
  const widest = Math.ceil(texts.reduce((width, text) => Math.max(width, textWidth(text, size)), 0));
  const marks = (x: number, at: (value: number) => number): TextMark[] =>
    ticks.map((tick, index) => ({ x, y: baselineFor(at(tick), size), text: texts[index]!, anchor: 'end' }));
  return { marks, widest };
}

/** A text centred on its place, or at the edge that it would cross. */
function markAt(x: number, y: number, text: string, width: number, { min, max }: Bounds): TextMark {
  if (x - width / 2 < min) return { x: min, y, text, anchor: 'start' };
  if (x + width / 2 > max) return { x: max, y, text, anchor: 'end' };
  return { x, y, text, anchor: 'middle' };
}

interface AcrossAxis {
  low: number;
  high: number;
  whole: boolean;
  left: number;
  right: number;
  /** The baseline of its texts. */
  y: number;
  size: number;
  bounds: Bounds;
}

/** A value axis along the bottom, with as many ticks as have room for their texts. */
export function acrossAxis(spec: ChartSpec, { low, high, whole, left, right, y, size, bounds }: AcrossAxis) {
  const withTicks = (count: number) => {
    const axis = niceAxis(low, high, count, whole);
    const at = scaleLinear(axis, left, right);
    const texts = tickTexts(axis.ticks, spec);
    const places = axis.ticks.map(at);
    const widths = texts.map((text) => textWidth(text, size));
    const isClear = keepApart(places, widths, TICK_CLEARANCE);
    return { axis, at, isClear, marks: () => texts.map((text, i) => markAt(places[i]!, y, text, widths[i]!, bounds)) };
  };
  let chosen = withTicks(4);
  for (let count = 3; count >= 2 && !chosen.isClear; count -= 1) chosen = withTicks(count);
  return { axis: chosen.axis, at: chosen.at, marks: chosen.marks() };
}

/** Whether texts centred on their places leave a gap between neighbours. */
function keepApart(places: readonly number[], widths: readonly number[], gap: number): boolean {
  return places.every(
    (place, index) =>
      index === 0 || place - places[index - 1]! >= (widths[index]! + widths[index - 1]!) / 2 + gap,
  );
}

/** As many categories as have room: the first, the last where it fits, and between them every so many. */
export function categoryMarks(
  names: readonly string[],
  centers: readonly number[],
  y: number,
  size: number,
  bounds: Bounds,
): TextMark[] {
  const room = clamp((bounds.max - bounds.min) / 2.5, 40, 120);
  const texts = names.map((name) => fitText(name, room, size));
  const widths = texts.map((text) => textWidth(text, size));
  // The outer ones are moved in from the edges, towards their neighbours.
  const places = centers.map((center, index) => clamp(center, bounds.min + widths[index]! / 2, bounds.max - widths[index]! / 2));
  const areClear = (picks: readonly number[]) =>
    keepApart(
      picks.map((pick) => places[pick]!),
      picks.map((pick) => widths[pick]!),
      CATEGORY_CLEARANCE,
    );

  const last = names.length - 1;
  for (let stride = 1; stride <= names.length; stride += 1) {
    const picks: number[] = [];
    for (let index = 0; index <= last; index += stride) picks.push(index);
    const end = picks.at(-1)!;
    if (end !== last) {
      if (areClear([end, last])) picks.push(last);
      else if (end !== 0) picks[picks.length - 1] = last;
    }
    if (stride === names.length || areClear(picks))
      return picks.map((pick) => markAt(centers[pick]!, y, texts[pick]!, widths[pick]!, bounds));
  }
  return [];
}
