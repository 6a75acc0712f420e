import { layoutCartesian } from '../../src/charts/cartesian-layout';
import { chartHues } from '../../src/charts/chart-colors';
import { flatTargets, nearest } from '../../src/charts/nearest';
import { layoutScatter } from '../../src/charts/scatter-layout';
import type { ChartSpec } from '../../src/message/readers/chart';
import { timeOf } from './timing';

const POINTS = 5000;
const numbers = Array.from({ length: POINTS }, (_, index) => index);
const levelAt = (index: number) => 3 + Math.sin(index / 200) + Math.sin(index / 7) / 5;

const line: ChartSpec = {
  type: 'line',
  title: 'Water level',
  categories: numbers.map((index) => `${index + 1}`),
  series: [{ name: 'Level', values: numbers.map(levelAt) }],
};
const dots: ChartSpec = {
  type: 'scatter',
  title: 'Water level',
  series: [{ name: 'Level', points: numbers.map((index) => ({ x: index, y: levelAt(index) })) }],
};

const hues = chartHues('light');
const targets = flatTargets({ axis: 'xy', at: layoutScatter(dots, 334, 256, hues, 11).targets });
const touches = Array.from({ length: 100 }, (_, index) => 20 + 3 * index);

export const cases = {
  'laying out a line of 5,000 points': () => ({ Korvu: timeOf(() => layoutCartesian(line, 334, 256, hues, 11)) }),
  'laying out 5,000 dots': () => ({ Korvu: timeOf(() => layoutScatter(dots, 334, 256, hues, 11)) }),
  'finding the dot nearest to a finger, 100 times': () => ({
    Korvu: timeOf(() => touches.map((x) => nearest(targets, 'xy', x, 128))),
  }),
};
