/*
 * Builds one chart spec from a fixed week of sales and the choices made on the page, then draws it
 * twice: once as a card of its own and once inset on a surface. Both get the same spec and the
 * same pending flag, so they can be compared side by side.
 */
import { useState } from 'react';
import { View } from 'react-native';

import { ChartCard } from '@/charts/chart-card';
import { Surface } from '@/controls/surface';
import type { ChartSpec } from '@/message/readers/chart';

import { Choice } from './choice';
import { Section, Stage } from './stage';

const TYPES = ['line', 'area', 'bar', 'hbar', 'pie', 'scatter'] as const;

const WEEK = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'];
/**
 * Each row holds seven values, one for each day of WEEK. A null stays in values as a gap but is
 * left out of points, so Bread has seven values and six points. Points are moved right by a
 * quarter for each series: Cakes on Tuesday is at x = 1 + 1/4 = 1.25, so the series don't share an
 * x.
 */
const SERIES = [
  [12, 19, 9, null, 24, 31, 17],
  [7, 4, 11, 6, 15, 12, 5],
  [3, -6, 8, 2, -4, 9, 1],
].map((values, index) => ({
  name: ['Bread', 'Cakes', 'Returned'][index]!,
  values,
  points: values.flatMap((y, x) => (y === null ? [] : [{ x: x + index / 4, y }])),
}));

/** Charts of every kind, while they are made and when they are there. */
export default function ChartsPage() {
  const [type, setType] = useState<(typeof TYPES)[number]>('line');
  const [isStacked, setIsStacked] = useState(false);
  // The button goes round from 1 to the number of series: 3 % 3 + 1 is 1, then 2, then 3. It never
  // reaches 0, so a chart keeps at least one series.
  const [count, setCount] = useState(SERIES.length);
  const [isMaking, setIsMaking] = useState(false);
  const chart: ChartSpec = {
    type,
    title: 'The bakery’s week',
    subtitle: 'Sold each day',
    categories: WEEK,
    series: SERIES.slice(0, count),
    stacked: isStacked || undefined,
    xLabel: 'Day',
    source: 'Source: the till.',
  };
  return (
    <Stage>
      <Section title="Charts">
        {TYPES.map((name) => (
          <Choice key={name} label={name} chosen={name === type} onPress={() => setType(name)} />
        ))}
        <Choice label="Stacked" chosen={isStacked} onPress={() => setIsStacked(!isStacked)} />
        <Choice label={`${count} series`} onPress={() => setCount((count % SERIES.length) + 1)} />
        <Choice label="Being made" chosen={isMaking} onPress={() => setIsMaking(!isMaking)} />
      </Section>
      <ChartCard chart={chart} pending={isMaking} />
      <Surface>
        <View style={{ padding: 12 }}>
          <ChartCard chart={chart} pending={isMaking} inset />
        </View>
      </Surface>
    </Stage>
  );
}
