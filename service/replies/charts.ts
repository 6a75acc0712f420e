/*
 * Supplies two replies made of chart steps: one that shows a chart of each kind and one with a
 * single very long line. The chart data is plain objects that travel in a step's `done`, with
 * sentences around them. Computed series use only their index and no random numbers, so they are
 * the same on each run.
 */
import type { Part, Reply } from '../chat/reply';

/**
 * `values` belong to `categories` by position, and `null` marks a place without a value. Scatter
 * charts use `points` and need no categories. The index signature admits extras such as `stacked`
 * or `currency`, so the compiler does not catch a misspelled one.
 */
type Chart = {
  type: 'line' | 'area' | 'bar' | 'hbar' | 'pie' | 'scatter';
  title: string;
  categories?: string[];
  series: { name: string; values?: (number | null)[]; points?: { x: number; y: number }[] }[];
  [more: string]: unknown;
};

/**
 * Twelve labels, so each series that uses them needs twelve values, with `null` for a month
 * without one.
 */
const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/**
 * Seven charts for six types, since `line` comes twice: once with a gap in February, once with a
 * range of less than 0.01. The stacked bars mix positive and negative values, and the pie runs
 * from 48,200 down to 300. For the summer points, `i = 5` gives x = 2 + 35 % 12 = 13; x stays
 * within 2 to 13. The lighthouse at `i = 3` gets the long name with number 4 and a height of 62 -
 * 3 - 4 = 55.
 */
const CHARTS: Chart[] = [
  {
    type: 'line',
    title: 'Ferry passengers',
    subtitle: 'Two crossings, by month; the northern one rests in February.',
    categories: MONTHS,
    series: [
      { name: 'North', values: [3100, null, 4200, 5600, 7900, 11_200, 14_800, 15_100, 9800, 6400, 4100, 3600] },
      { name: 'South', values: [5200, 4900, 5800, 6100, 6900, 8200, 9900, 10_300, 8100, 6700, 5900, 6200] },
    ],
  },
  {
    type: 'line',
    title: 'Euro in dollars',
    subtitle: 'So narrow a range needs every digit.',
    categories: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri'],
    series: [{ name: 'Rate', values: [1.0812, 1.0834, 1.0829, 1.0865, 1.0851] }],
  },
  {
    type: 'area',
    title: 'Electricity by source',
    categories: ['2019', '2020', '2021', '2022', '2023', '2024'],
    stacked: true,
    yLabel: 'Terawatt hours',
    series: [
      { name: 'Wind', values: [126, 132, 114, 125, 142, 138] },
      { name: 'Sun', values: [46, 51, 50, 61, 62, 74] },
      { name: 'Other', values: [58, 62, 61, 57, 55, 53] },
    ],
  },
  {
    type: 'bar',
    title: 'What came in and what went out',
    categories: ['Q1', 'Q2', 'Q3', 'Q4'],
    stacked: true,
    format: 'currency',
    currency: 'EUR',
    series: [
      { name: 'Tickets', values: [42_000, 61_000, 88_000, 39_000] },
      { name: 'Café', values: [8000, 14_000, 21_000, 7000] },
      { name: 'Wages', values: [-31_000, -33_000, -41_000, -32_000] },
      { name: 'Repairs', values: [-12_000, -2000, null, -19_000] },
    ],
  },
  {
    type: 'pie',
    title: 'Where the visitors are from',
    categories: ['Denmark', 'Germany', 'Sweden', 'Norway', 'Netherlands', 'Poland', 'Britain', 'France', 'Spain', 'Italy'],
    series: [{ name: 'Visitors', values: [48_200, 39_100, 21_700, 12_400, 9800, 7600, 5100, 2900, 1400, 300] }],
  },
  {
    type: 'scatter',
    title: 'Wind and waves',
    xLabel: 'Wind in m/s',
    yLabel: 'Waves in m',
    series: [
      { name: 'Summer', points: Array.from({ length: 24 }, (_, i) => ({ x: 2 + ((i * 7) % 12), y: 0.2 + ((i * 7) % 12) / 9 + (i % 5) / 10 })) },
      { name: 'Winter', points: Array.from({ length: 24 }, (_, i) => ({ x: 6 + ((i * 5) % 17), y: 0.6 + ((i * 5) % 17) / 7 + (i % 4) / 6 })) },
    ],
  },
  {
    type: 'hbar',
    title: 'Lighthouses by height',
    xLabel: 'Metres',
    source: 'Source: the harbour office’s list of lights, 2024.',
    binding: { integration: 'Harbour Office' },
    categories: Array.from({ length: 40 }, (_, i) => (i % 7 === 3 ? `The old light on skerry number ${i + 1}` : `Light ${i + 1}`)),
    series: [{ name: 'Height', values: Array.from({ length: 40 }, (_, i) => 62 - i - ((i * 3) % 5)) }],
  },
];

/**
 * Each chart becomes a step of its own, in the order of `CHARTS`, so a chart added there shows up
 * here without further change.
 */
export const charts: Reply = {
  about: 'a chart of each kind',
  title: 'Charts',
  parts: [
    'Here is one chart of each kind. Hold a finger on one to read its values.',
    ...CHARTS.map((chart): Part => ({ step: { kind: 'chart' }, takes: 900, done: { chart } })),
    'Each of them turns over into its numbers.',
  ],
};

/**
 * Sets the labels, the values and the count in `about` together, so each value keeps its label.
 * The level starts at 3 and stays between 1.8 and 4.2: a slow wave, about four times over the
 * whole length, with a small ripple on top.
 */
const POINTS = 5000;

/** For measuring how long a large one takes. */
export const longChart: Reply = {
  about: `one chart of ${POINTS.toLocaleString('en')} points`,
  title: 'A long chart',
  parts: [
    'All of it at once:',
    {
      step: { kind: 'chart' },
      takes: 900,
      done: {
        chart: {
          type: 'line',
          title: 'Water level',
          categories: Array.from({ length: POINTS }, (_, i) => `${i + 1}`),
          series: [{ name: 'Level', values: Array.from({ length: POINTS }, (_, i) => 3 + Math.sin(i / 200) + Math.sin(i / 7) / 5) }],
        } satisfies Chart,
      },
    },
    'That was it.',
  ],
};
