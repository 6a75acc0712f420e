import { CHART_SERIES_SLOTS } from '@/charts/chart-colors';

import { FRAME_STYLES } from './frame-styles';

const GREYS = ['gray', 'slate', 'zinc', 'stone'];
const STEPS = [50, 100, 200, 300, 400, 500, 600, 700, 800, 900, 950];

const NEUTRAL_GREYS = GREYS.flatMap((grey) => STEPS.map((step) => `--color-${grey}-${step}: var(--color-neutral-${step});`));
const SERIES = Array.from({ length: CHART_SERIES_SLOTS }, (_, slot) => `--color-series-${slot + 1}: var(--series-${slot + 1});`);

/** For the style engine, which makes the classes that a component uses. */
export const TAILWIND = `@import "tailwindcss";
@custom-variant dark (&:where(.dark, .dark *));
@theme inline {
  ${NEUTRAL_GREYS.join('\n  ')}
  --font-sans: var(--korvu-font-sans);
  --font-mono: var(--korvu-font-mono);
  ${SERIES.join('\n  ')}
}`;

/** `korvu-note` is what the runtime shows in a component's place. */
export const BASE = `${FRAME_STYLES}
html.fill, .fill body, .fill #root { height: 100%; }
body {
  background: transparent; color: var(--korvu-fg); font-family: var(--korvu-font-sans);
  -webkit-font-smoothing: antialiased; overflow-wrap: anywhere;
}
.fill body { background: var(--korvu-bg); overflow-y: auto; }
.grounded body { background: var(--korvu-bg); }
#root { transition: opacity 160ms ease-out; }
@media (prefers-reduced-motion: reduce) { #root { transition: none; } }
img, svg, canvas, video { max-width: 100%; }
.korvu-note {
  display: flex; flex-direction: column; align-items: center; justify-content: center; gap: 4px;
  min-height: 120px; padding: 24px; text-align: center;
}
.fill .korvu-note { min-height: 100%; }
.korvu-note p { margin: 0; max-width: 420px; }
.korvu-note .korvu-note-title { font-size: 13px; line-height: 20px; font-weight: 500; }
.korvu-note .korvu-note-detail { font-size: 12.5px; line-height: 20px; color: var(--korvu-muted); }
`;

/** Has the chart library draw as the app's own charts do. */
export const CHARTS = `
.recharts-cartesian-grid line, .recharts-polar-grid line, .recharts-polar-grid path, .recharts-polar-grid circle {
  stroke: var(--korvu-border); stroke-dasharray: none;
}
.recharts-cartesian-axis-line, .recharts-cartesian-axis-tick-line, .recharts-polar-angle-axis line,
.recharts-polar-radius-axis line, .recharts-pie-label-line { stroke: var(--korvu-border); }
.recharts-cartesian-axis-tick-value, .recharts-polar-angle-axis-tick-value, .recharts-polar-radius-axis-tick-value {
  fill: var(--korvu-muted); font-size: 11px; font-variant-numeric: tabular-nums;
}
.recharts-tooltip-cursor { stroke: var(--korvu-border); }
.recharts-rectangle.recharts-tooltip-cursor { fill: var(--korvu-surface); stroke: none; }
.recharts-wrapper [stroke="#fff"] { stroke: var(--korvu-bg); }
.recharts-wrapper [fill="#fff"] { fill: var(--korvu-bg); }
.recharts-wrapper :focus { outline: none; }
.recharts-default-tooltip {
  border: 0 !important; border-radius: 10px; padding: 8px 10px !important; background: var(--korvu-bg) !important;
  box-shadow: var(--korvu-shadow-raised); color: var(--korvu-fg); font-size: 12px; line-height: 16px;
}
.recharts-tooltip-label { margin-bottom: 4px !important; font-weight: 500; }
.recharts-tooltip-item {
  display: flex !important; align-items: center; gap: 6px; padding: 1px 0 !important;
}
.recharts-tooltip-item::before {
  content: ''; flex: none; width: 6px; height: 6px; border-radius: 50%; background: currentColor;
}
.recharts-tooltip-item-name { color: var(--korvu-muted); }
.recharts-tooltip-item-separator { display: none; }
.recharts-tooltip-item-value, .recharts-tooltip-item-unit { color: var(--korvu-fg); font-variant-numeric: tabular-nums; }
.recharts-tooltip-item-value { margin-left: auto; padding-left: 10px; }
.recharts-legend-item-text { color: var(--korvu-muted) !important; font-size: 12px; }
`;
