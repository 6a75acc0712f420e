/*
 * Describes chart steps, and shows the chart itself as part of the answer when its spec can be
 * read.
 */
import IconChartBar from '@tabler/icons-react-native/IconChartBar';

import { counted } from '@/foundation/counted';

import { readChartSpec } from '../readers/chart';
import { stepKind, type PhaseAddress, type Raw } from './step-kind';

export const chart = stepKind({
  read(raw: Raw, address: PhaseAddress) {
    const spec = readChartSpec(raw.chart);
    // The address is passed on only for a chart bound to live data.
    return { chart: spec, address: spec?.binding && address };
  },
  glyph: { sf: 'chart.bar.fill', fallback: IconChartBar },
  doing: 'Plotting the numbers',
  done: ({ chart: spec }) => (spec ? `Charted ${spec.title}` : 'Drew a chart'),
  all: (steps) => `Drew ${counted(steps.length, 'chart')}`,
  // Listed as a step only once it has finished without a readable chart.
  isStep: ({ pending, chart: spec }) => !pending && !spec,
  isAnswer: true,
});
