/*
 * Checks the chart code from the ticks of an axis to finished paths, tables and spoken words,
 * without rendering a component. Many cases build a small spec with the chart helper, run a layout
 * or text function and compare exact coordinates or strings. Those numbers depend on the plot
 * size, on a text size of 11 and on the estimated character widths, so a changed margin can move
 * several expectations at once. The cases share only constants and can run in any order.
 */
import { expect, it } from 'vitest';

import type { ChartSpec } from '@/message/readers/chart';

import { acrossAxis, categoryMarks, niceAxis } from './axes';
import { layoutBarsAcross } from './bars-across-layout';
import { layoutCartesian } from './cartesian-layout';
import { chartHues } from './chart-colors';
import { barGroup, plotHeight, stackedTotals } from './chart-model';
import { chartWords } from './chart-words';
import { nearest } from './nearest';
import { tickTexts, valueText } from './number-text';
import { areaPath, barPath, linePath, slicePath } from './paths';
import { layoutPie, sliceAt } from './pie-layout';
import { categoryReadout } from './readouts';
import { layoutScatter } from './scatter-layout';
import { keyItems, toSlices } from './slices';
import { stackBands } from './stack-bands';
import { chartTable } from './table';
import { fitText, textWidth } from './text-fit';

const hues = chartHues('light');
const SIZE = 11;

/**
 * Names the categories C1, C2 and so on after the length of the first list, and the series S1, S2.
 * Whatever is in more replaces these, so a case can give fewer categories than values.
 */
const chart = (type: ChartSpec['type'], values: (number | null)[][], more: Partial<ChartSpec> = {}): ChartSpec => ({
  type,
  title: 'Chart',
  categories: (values[0] ?? []).map((_, index) => `C${index + 1}`),
  series: values.map((each, index) => ({ name: `S${index + 1}`, values: each })),
  ...more,
});

// Each row holds low, high, whether ticks must be whole, and the ticks. Whole numbers rule out
// steps such as 2.5, so 0 to 10 gets just three ticks. Ends may come in reverse, as in 0.3 to 0,
// and equal ends are spread apart, since an axis needs some length.
it.each([
  [0, 87, true, [0, 25, 50, 75, 100]],
  [0, 10, true, [0, 5, 10]],
  [0, 1, true, [0, 1]],
  [0, 1, false, [0, 0.25, 0.5, 0.75, 1]],
  [-3, 12, true, [-5, 0, 5, 10, 15]],
  [0.3, 0, false, [0, 0.1, 0.2, 0.3]],
  [5, 5, false, [4.5, 4.75, 5, 5.25, 5.5]],
  [0, 0, false, [-1, -0.5, 0, 0.5, 1]],
  // Beyond what numbers can tell apart.
  [1e16, 1e16 + 4, true, [1e16, 1e16 + 2, 1e16 + 4]],
  [-Number.MAX_VALUE, Number.MAX_VALUE, false, [-Number.MAX_VALUE, Number.MAX_VALUE]],
])('the axis from %d to %d', (low, high, whole, ticks) => {
  expect(niceAxis(low, high, 4, whole).ticks).toEqual(ticks);
});

// Ticks of one axis may differ in digits: 1.08 stands beside 1.082, and $5,000 beside $10K.
it.each([
  [1.0812, 1.0865, {}, ['1.08', '1.082', '1.084', '1.086', '1.088']],
  [0.001, 0.004, {}, ['0.001', '0.002', '0.003', '0.004']],
  [39_120, 39_140, {}, ['39.12K', '39.125K', '39.13K', '39.135K', '39.14K']],
  // A rule at 102.5 is not one at 103.
  [100, 110, {}, ['100', '102.5', '105', '107.5', '110']],
  [1, 2, {}, ['1', '1.25', '1.5', '1.75', '2']],
  [1_000_250, 1_000_750, {}, ['1.0002M', '1.0004M', '1.0006M', '1.0008M']],
  [0, 20_000, { format: 'currency', currency: 'USD' }, ['$0', '$5,000', '$10K', '$15K', '$20K']],
] as const)('the ticks from %d to %d', (low, high, style, texts) => {
  expect(tickTexts(niceAxis(low, high).ticks, style)).toEqual(texts);
});

it('never writes two ticks alike', () => {
  for (let seed = 1; seed < 3000; seed += 1) {
    // The inputs come from the seed alone, so a failure can be repeated. Seed 1 gives 919 * 10 **
    // -5 = 0.00919, and every third seed is negative.
    const low = ((seed * 7919) % 1000) * 10 ** ((seed % 13) - 6) * (seed % 3 ? 1 : -1);
    // Adds 1 to 97 times a power of ten from -8 to 2. For seed 1 that is 0.0000002, a range far
    // smaller than its ends, where rounding would most easily make two ticks alike.
    const high = low + (1 + (seed % 97)) * 10 ** ((seed % 11) - 8);
    for (const format of ['number', 'compact', 'percent'] as const) {
      const { ticks } = niceAxis(low, high, 2 + (seed % 3));
      const texts = tickTexts(ticks, { format });
      // A set drops repeated texts, so its size falls below the number of ticks as soon as two
      // match.
      expect(new Set(texts).size, `${low} to ${high}, ${format}: ${texts.join(' ')}`).toBe(ticks.length);
    }
  }
});

it('gives values the digits that tell them apart', () => {
  const texts = (values: number[], more?: Partial<ChartSpec>) => {
    const spec = chart('line', [values], more);
    return values.map((value) => valueText(value, spec));
  };
  expect(texts([1.0812, 1.0834, 1.0865])).toEqual(['1.0812', '1.0834', '1.0865']);
  expect(texts([39_121, 39_123, 39_127], { format: 'compact' })).toEqual(['39.121K', '39.123K', '39.127K']);
  // Values this far apart need few digits: 1234.56 loses its decimals, while 0.123 keeps two.
  expect(texts([1234.56, 1300.2, 0.123])).toEqual(['1,235', '1,300', '0.12']);
  const dots: ChartSpec = { type: 'scatter', title: '', series: [{ name: '', points: [{ x: 1.25, y: 0.0001 }, { x: 3.25, y: 0.0002 }] }] };
  // The two columns are rounded apart from each other: x needs one decimal, and y keeps all four.
  expect(chartTable(dots, 1).rows.map(({ cells }) => cells)).toEqual([['1.3', '0.0001'], ['3.3', '0.0002']]);
});

it('estimates widths and shortens texts to a room', () => {
  expect(textWidth('Jan', SIZE)).toBeCloseTo(20.1344);
  // Two wide characters make 22.88 at size 11, or 1.04 times the size for each.
  expect(textWidth('年月', SIZE)).toBeCloseTo(22.88);
  expect(textWidth('MW%', SIZE)).toBeCloseTo(29.5152);
  expect(fitText('Quarterly revenue by region', 80, SIZE)).toBe('Quarterly reve…');
  // A room too small for any letter still gets the ellipsis, not an empty string.
  expect(fitText('Quarterly revenue by region', 5, SIZE)).toBe('…');
});

it('labels as many categories as have room', () => {
  const months = 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' ');
  const shown = (from: number, step: number, width: number) =>
    categoryMarks(months, months.map((_, index) => from + index * step), 0, SIZE, { min: 0, max: width })
      .map(({ text }) => text)
      .join(' ');
  // "Jan" is just over 20 wide, so names 20 apart can't all stand. Every second one is kept, but
  // the last always wins: Nov gives way to Dec.
  expect(shown(56, 20, 300)).toBe('Jan Mar May Jul Sep Dec');
  expect(shown(56, 80 / 11, 160)).toBe('Jan Jun Dec');

  // The outer names of a line chart are moved in from its edges, and would reach into the one between them.
  const long = ['Northern fishing harbour', 'Eastern fishing harbour', 'Southern fishing harbour'];
  // The outer names now start at 0 and end at 340, the bounds themselves, and the middle one is
  // left out.
  expect(categoryMarks(long, [30, 180, 330], 0, SIZE, { min: 0, max: 340 }).map(({ x }) => x)).toEqual([0, 340]);
});

it('writes paths', () => {
  const [a, b, c] = [{ x: 0, y: 10 }, { x: 10, y: 5 }, { x: 20, y: 8 }] as const;
  // A null splits the line. The point alone after it gets a line to itself, because a move without
  // a line draws nothing.
  expect(linePath([{ x: 0, y: 0 }, b, null, { x: 20, y: 10 }])).toBe('M0 0L10 5M20 10L20 10');
  expect(areaPath([a, b, c], [50, 50, 50])).toBe('M0 10L10 5L20 8L20 50L10 50L0 50Z');
  // The area runs along the points and back along the floor in reverse. A single point before a
  // gap encloses nothing and is dropped, and the later points keep the floors of their own
  // indexes, 40 and 30.
  expect(areaPath([a, null, b, c], [50, 50, 40, 30])).toBe('M10 5L20 8L20 30L10 40Z');
  expect(barPath(10, 20, 30, 40, 'top', 4)).toBe('M10 60V24A4 4 0 0 1 14 20H36A4 4 0 0 1 40 24V60Z');
  // A bar 6 wide can't hold two corners of 4, so the radius becomes 3. The next one, only 0.2
  // high, gets square corners.
  expect(barPath(10, 20, 6, 40, 'top', 4)).toBe('M10 60V23A3 3 0 0 1 13 20H13A3 3 0 0 1 16 23V60Z');
  expect(barPath(0, 0, 5, 0.2, 'top', 4)).toBe('M0 0H5V0.2H0Z');
  expect(barPath(0, 0, 0, 9, 'top', 4)).toBe('');
  const ring = { cx: 112, cy: 112, outer: 109.76, inner: 69.44 };
  // The gap of 2 is split between neighbours: the edges run at 113 and 111, each 1 from the centre
  // of 112.
  expect(slicePath(ring, 0, Math.PI / 2, 2)).toBe(
    'M113 2.24A109.76 109.76 0 0 1 221.76 111L181.43 111A69.44 69.44 0 0 0 113 42.57Z',
  );
  // At the outer radius this angle spans 109.76 * 0.0182, just under 2, so the gap leaves nothing
  // of the slice.
  expect(slicePath(ring, 0, 0.0182, 2)).toBe('');
  // An arc that ends where it begins draws nothing, so a whole turn can't be written like an
  // ordinary slice.
  expect(slicePath(ring, 0, 2 * Math.PI, 2).match(/M/g)).toHaveLength(2);
});

it('stacks values above and below 0', () => {
  const spec = chart('bar', [[3], [-2], [4], [0]], { stacked: true });
  // Positive and negative values stack apart from each other. The outer band on each side is the
  // last one with a size: the 0 of S4 lies on top at 7, yet S3 stays the outer one.
  expect(stackBands(spec).map(([band]) => band)).toEqual([
    { from: 0, to: 3, outer: false },
    { from: 0, to: -2, outer: true },
    { from: 3, to: 7, outer: true },
    { from: 7, to: 7, outer: false },
  ]);
  expect(stackedTotals(spec)).toEqual({ low: -2, high: 7 });
  // Lines run from the last series to the first, as the stack looks from above. The total counts
  // both sides: 3 - 2 + 4 + 0 = 5.
  expect(categoryReadout(spec, 0, []).lines.map(({ label, value }) => `${label} ${value}`)).toEqual(
    ['S4 0', 'S3 4', 'S2 −2', 'S1 3', 'Total 5'],
  );
  // Two gaps of 2 leave 16 of the 20 for three bars. In a room of 4 they would leave 0, less than
  // 1 for each bar, so the gap is given up.
  expect(barGroup(20, 3, false)).toEqual({ thick: 16 / 3, gap: 2, group: 20 });
  expect(barGroup(4, 3, false).gap).toBe(0);
});

it('lays out upright bars and lines', () => {
  const bars = layoutCartesian(chart('bar', [[10, 20, 30], [5, 15, 25]]), 320, 256, hues, SIZE);
  expect(bars.plot).toEqual({ left: 23, top: 10, right: 312, bottom: 226 });
  // The ticks 0, 10, 20 and 30 are 72 apart over a height of 216, and each rule is shifted by half
  // a point.
  expect(bars.grid).toBe('M23 226.5H312M23 154.5H312M23 82.5H312M23 10.5H312');
  // A category is 289 / 3 = 96.33 wide, with its centre at 71.17. Two bars of 24 and a gap of 2
  // take 50, so the first begins at 46.17. Its value of 10 puts the top at 226 - 72 = 154.
  expect(bars.bars[0]?.d).toMatch(/^M46\.17 226V158A4 4 0 0 1 50\.17 154H66\.17/);
  expect(bars.reveal).toBe('up');

  const line = chart('line', [[3, null, 5, 4, 900]]);
  // Takes the category from the 900, which must then neither stretch the axis nor draw a point: 3
  // lies at the bottom, 5 at the top and 4 halfway, at 118.
  line.categories?.pop();
  const { strokes, lone } = layoutCartesian(line, 320, 256, hues, SIZE);
  expect(strokes[0]?.d).toBe('M32 226L32 226M208 10L296 118');
  // The 3 stands alone before the gap, so it is also listed among the lone points.
  expect(lone[0]?.d).toBe('M32 226L32 226');
});

it('lays out bars across, of which a long list grows no higher', () => {
  const spec = chart('hbar', [[120, 80, -30]], { categories: ['North America', 'Europe', 'Asia Pacific'] });
  const layout = layoutBarsAcross(spec, 320, plotHeight(spec), hues, SIZE);
  expect(layout.plot).toEqual({ left: 92, top: 10, right: 300, bottom: 226 });
  // The first three texts are the category names. The axis from −50 to 150 has 208 points, 52 for
  // each tick.
  expect(layout.texts.slice(3).map(({ x, y, text }) => [x, y, text])).toEqual(
    [[92, 243, '−50'], [144, 243, '0'], [196, 243, '50'], [248, 243, '100'], [300, 243, '150']],
  );
  // The bar starts at 0, which lies at 144, and 120 of 200 is 124.8 points more, so it ends at
  // 268.8.
  expect(layout.bars[0]?.d).toMatch(/^M144 34H264\.8A4 4 0 0 1 268\.8 38/);
  expect(layout.baseline).toBe('M144.5 10V226');

  const heights = [6, 7, 100, 400].map((count) => plotHeight(chart('hbar', [new Array(count).fill(1)])));
  // Six rows need 32 * 6 + 44 = 236, less than the least height of 256; seven need 268. From 100
  // rows on the height stays at 3244.
  expect(heights).toEqual([256, 268, 3244, 3244]);
  const long = layoutBarsAcross(chart('hbar', [new Array(400).fill(1)]), 320, 3244, hues, SIZE);
  const names = long.texts.filter(({ anchor }) => anchor === 'end').map(({ y }) => y);
  // With 400 rows each has only about 8 points, less than the text size, so some names must be
  // left out.
  expect(names[1]! - names[0]!).toBeGreaterThan(SIZE);
});

it('lays out dots, and finds the one nearest to a finger', () => {
  const points = [{ x: 1, y: 2 }, { x: 3, y: 8 }, { x: 5, y: 5 }];
  const spec: ChartSpec = { type: 'scatter', title: '', series: [{ name: '', points }] };
  const { plot, targets, dots } = layoutScatter(spec, 320, 256, hues, SIZE);
  expect(plot).toEqual({ left: 16, top: 10, right: 300, bottom: 226 });
  expect(targets.map(({ x, y }) => [x, y])).toEqual([[16, 226], [158, 10], [300, 118]]);
  expect(dots[0]?.d).toMatch(/^M12 226a4 4 0 1 0 8 0a4 4 0 1 0 -8 0Z/);

  // Here the list holds x and y in turn, but the answer counts targets: 2 is the pair 300, 118. A
  // tie, as in the next case, goes to the earlier target.
  expect(nearest([16, 226, 158, 10, 300, 118], 'xy', 290, 20)).toBe(2);
  expect(nearest([10, 30], 'x', 20, 0)).toBe(0);
  expect(nearest([10, 30], 'y', 0, 999)).toBe(1);
  expect(nearest([], 'x', 0, 0)).toBe(-1);
});

it('gives the ticks along the bottom only as many as have room', () => {
  const across = (right: number) =>
    acrossAxis(chart('hbar', []), { low: 0, high: 900_000, whole: true, left: 0, right, y: 0, size: SIZE, bounds: { min: 0, max: right } });
  expect(across(300).marks.map(({ text }) => text)).toEqual(['0', '250K', '500K', '750K', '1M']);
  // With less room every second tick goes. The outer texts are anchored at their ends, so neither
  // reaches past the bounds.
  expect(across(100).marks.map(({ text, anchor }) => `${text} ${anchor}`)).toEqual(['0 start', '500K middle', '1M end']);
});

it('sums up the smallest of many slices', () => {
  const spec = chart('pie', [[10, 9, 8, 7, 1, 6, 5, 4, 2, 3]]);
  const slices = toSlices(spec, hues);
  // The seven largest stay and the rest, 1 + 2 + 3, become Other. C1 has 10 of 55 in all, hence
  // its 18%.
  expect(slices.map(({ name, value }) => `${name} ${value}`)).toEqual(
    ['C1 10', 'C2 9', 'C3 8', 'C4 7', 'C6 6', 'C7 5', 'C8 4', 'Other 6'],
  );
  expect(slices.at(-1)?.color).toBe(hues.other);
  expect(keyItems(spec, hues)[0]).toMatchObject({ value: '10', share: '18%' });
  // Neither a gap nor a negative value adds to the sum, which is 0 here; the shares must be 0 and
  // not NaN.
  expect(toSlices(chart('pie', [[null, -4]]), hues).map(({ share }) => share)).toEqual([0, 0]);
  // A category that is itself called Other keeps its own key and colour.
  expect(toSlices(chart('pie', [[4]], { categories: ['Other'] }), hues)).toMatchObject([{ key: '0', color: hues.solo }]);
});

it('tells which slice lies under a finger', () => {
  const layout = layoutPie(toSlices(chart('pie', [[5, 3, 2]]), hues), 224);
  // Slices run clockwise from the top: the first fills the right half, and the last covers the
  // upper left, where this point lies. The centre belongs to none.
  expect(sliceAt(layout, 62, 62)).toBe(2);
  expect(sliceAt(layout, 112, 112)).toBeNull();
  // The reach goes slightly past the drawing: a finger at y -1 still hits the first slice, and one
  // at -2 hits none.
  expect(sliceAt(layout, 112, 112 - 113)).toBe(0);
  expect(sliceAt(layout, 112, 112 - 114)).toBeNull();
});

it('writes a chart as a table', () => {
  const { columns, rows } = chartTable(chart('pie', [[3, -1, null, 1]]), 1);
  expect(columns.map(({ title, numbers }) => [title, numbers])).toEqual([['', false], ['S1', true], ['Share', true]]);
  // The −1 is shown as it is but left out of the sum, so 3 and 1 share 4 between them. A sum of 0,
  // as in the next case, gives a dash in place of a share.
  expect(rows.map(({ cells }) => cells.join(' '))).toEqual(['C1 3 75%', 'C2 −1 0%', 'C3 – 0%', 'C4 1 25%']);
  expect(chartTable(chart('pie', [[0]]), 1).rows[0]?.cells[2]).toBe('–');
  // A value without a category is in no slice, and so in no share.
  const spare = chart('pie', [[3, 1, 4]], { categories: ['A', 'B'] });
  expect(chartTable(spare, 1).rows.map(({ cells }) => cells[2])).toEqual(['75%', '25%']);
});

// Covers a short chart with a gap, one with seven categories, which is just too many to list, and
// a scatter chart, told by its y values.
it.each([
  [chart('line', [[1, null, 3]]), 'Chart, line chart. S1: C1 1, C3 3'],
  [chart('bar', [[5, 2, 9, 1, 4, 6, 7], [0, 0, 0, 0, 0, 0, 0]]), 'Chart, bar chart, C1 to C7. S1: between 1 and 9. S2: between 0 and 0'],
  [chart('scatter', [], { series: [{ name: 'Wind', points: [{ x: 1, y: 20 }, { x: 2, y: 8 }] }] }), 'Chart, scatter chart. Wind: between 8 and 20'],
])('says what a chart shows', (spec, words) => {
  expect(chartWords(spec)).toBe(words);
});
