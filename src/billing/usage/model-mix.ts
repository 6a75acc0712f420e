import { startOfDay } from '@/foundation/thread-dates';

import { partsOf, usdOf } from '../money';
import type { PlanAllowance } from '../plans/standing';
import { readPeriodWindow, startOfWeek } from './periods';
import { formatShortDay } from './usage-formats';
import { knownSince, type UsageRow } from './usage-row';

/** A range of time to look at, from `start` until before `end`. */
interface MixWindow {
  key: string;
  label: string;
  start: number;
  end: number;
}

export type Measure = 'tokens' | 'cost';

/** A part of the usage: one model, or all those that are not named. */
export interface Slice {
  key: string;
  label: string;
  value: number;
  /** Of all slices together, from 0 to 1. */
  share: number;
  opacity: number;
}

/** The models with the most usage, each in a shade of its own, from the first on. Any of them may be the largest of a range. */
const SHADES = [1, 0.74, 0.57, 0.44, 0.34];
const OTHER_SHADE = 0.26;
const WEEKS = 4;

export function mixWindows(allowance: PlanAllowance | null, now: number): MixWindow[] {
  const thisWeek = startOfWeek(now);
  const weeks = Array.from({ length: WEEKS }, (_, ago) => {
    const start = startOfDay(thisWeek, -7 * ago);
    const end = startOfDay(thisWeek, 7 - 7 * ago);
    const label = ['This week', 'Last week'][ago] ?? `${formatShortDay(start)} – ${formatShortDay(end - 1)}`;
    return { key: `week-${ago}`, label, start, end };
  });
  if (!allowance) return weeks;
  // Without an end: by a clock that is behind, the newest request is still to come.
  return [{ key: 'period', label: 'This period', start: readPeriodWindow(allowance, now).start, end: Infinity }, ...weeks];
}

/** What lies further back than the known requests would otherwise look unused. */
export function gapIn(rows: readonly UsageRow[], { start }: MixWindow): string | null {
  const since = knownSince(rows, start);
  return since > start ? `Only your last ${rows.length} requests are counted, since ${formatShortDay(since)}.` : null;
}

/** By model, the largest first. The amounts have to be whole numbers, so that nothing is lost. */
function addUp(rows: readonly UsageRow[], amountOf: (row: UsageRow) => number): [model: string, sum: number][] {
  const sums = new Map<string, number>();
  for (const row of rows) sums.set(row.model, (sums.get(row.model) ?? 0) + amountOf(row));
  return [...sums].sort(([, one], [, other]) => other - one);
}

const costOf = (countsMessages: boolean) => (countsMessages ? () => 1 : (row: UsageRow) => partsOf(row.usageCost));

/** The shade of each model, by all that is known: it stays the same in every range. */
export const shadeModels = (rows: readonly UsageRow[], countsMessages: boolean): ReadonlyMap<string, number> =>
  new Map(addUp(rows, costOf(countsMessages)).map(([model], place) => [model, SHADES[place] ?? OTHER_SHADE]));

interface Mix {
  rows: readonly UsageRow[];
  window: MixWindow;
  measure: Measure;
  /** The allowance is one of messages: then a request costs one. */
  countsMessages: boolean;
  shades: ReadonlyMap<string, number>;
  nameOf: (model: string) => string;
}

/** How the usage splits over the models. What is not named stands last. */
export function mixSlices({ rows, window, measure, countsMessages, shades, nameOf }: Mix): Slice[] {
  const amountOf = measure === 'tokens' ? ({ tokens }: UsageRow) => tokens?.total ?? 0 : costOf(countsMessages);
  const counted = rows.filter(
    (row) => row.createdAt !== null && row.createdAt >= window.start && row.createdAt < window.end && amountOf(row) > 0,
  );
  const sums = addUp(counted, amountOf);
  const total = sums.reduce((all, [, sum]) => all + sum, 0);
  const valueOf = measure === 'tokens' || countsMessages ? (sum: number) => sum : usdOf;
  const slice = (key: string, label: string, sum: number, opacity: number) => ({
    key,
    label,
    value: valueOf(sum),
    share: sum / total,
    opacity,
  });

  const shadeOf = (model: string) => shades.get(model) ?? OTHER_SHADE;
  const slices = sums.flatMap(([model, sum]) =>
    shadeOf(model) === OTHER_SHADE ? [] : [slice(model, nameOf(model), sum, shadeOf(model))],
  );
  const other = sums.reduce((all, [model, sum]) => (shadeOf(model) === OTHER_SHADE ? all + sum : all), 0);
  return other > 0 ? [...slices, slice('__other', 'Other', other, OTHER_SHADE)] : slices;
}
