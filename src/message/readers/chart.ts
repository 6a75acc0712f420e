/*
 * Turns an untyped chart description into a typed spec, or into undefined if nothing could be
 * drawn from it. Type, title and a series list are checked first, then each series and its values
 * or points are read. The finished spec must still pass the renderable check, which asks for
 * different data from scatter charts than from the rest.
 */
import { compact, number, record } from '@/foundation/readers';

import { each, marked, oneOf } from './tolerant';

/** A chart that a reply asks for. */
export interface ChartSpec {
  type: 'line' | 'area' | 'bar' | 'hbar' | 'pie' | 'scatter';
  title: string;
  series: ChartSeries[];
  categories?: string[];
  stacked?: true;
  subtitle?: string;
  xLabel?: string;
  yLabel?: string;
  currency?: string;
  source?: string;
  format?: 'number' | 'compact' | 'percent' | 'currency';
  /** The data is read live from this integration. */
  binding?: { integration: string };
}

interface ChartSeries {
  name: string;
  /** One for each category; null where a value is missing. */
  values?: (number | null)[];
  /**
   * Read for every chart type, but only a scatter chart needs them to count as renderable.
   */
  points?: { x: number; y: number }[];
}

const typeOf = oneOf('line', 'area', 'bar', 'hbar', 'pie', 'scatter');
const formatOf = oneOf('number', 'compact', 'percent', 'currency');
/**
 * Blank text counts as absent; other text is kept as it came, with its outer spaces.
 */
const words = (value: unknown) => (typeof value === 'string' && value.trim() !== '' ? value : undefined);

/** Gives nothing for a chart that could not be drawn. */
export function readChartSpec(raw: unknown): ChartSpec | undefined {
  const fields = record(raw) ?? {};
  const type = typeOf(fields.type);
  const title = words(fields.title);
  if (!type || !title || !Array.isArray(fields.series)) return undefined;
  const integration = words(record(fields.binding)?.integration);
  // If no series can be read, the list is empty here and the renderable check below rejects the
  // chart. A null category becomes an empty string instead of being dropped, so that later names
  // keep their place beside their values.
  const spec: ChartSpec = compact({
    type,
    title,
    series: each(fields.series, toSeries) ?? [],
    categories: Array.isArray(fields.categories) ? fields.categories.map((name) => String(name ?? '')) : undefined,
    stacked: marked(fields.stacked),
    subtitle: words(fields.subtitle),
    xLabel: words(fields.xLabel),
    yLabel: words(fields.yLabel),
    currency: words(fields.currency),
    source: words(fields.source),
    format: formatOf(fields.format),
    binding: integration ? { integration } : undefined,
  });
  return isRenderableChart(spec) ? spec : undefined;
}

function toSeries(raw: unknown): ChartSeries | undefined {
  const { name, values, points } = record(raw) ?? {};
  const title = words(name);
  if (!title) return undefined;
  // An unreadable value becomes null and holds its position: ['12', 3] reads as [null, 3], which
  // leaves 3 under the second category.
  return compact({
    name: title,
    values: Array.isArray(values) ? values.map((value) => number(value) ?? null) : undefined,
    points: Array.isArray(points) ? (each(points, toPoint) ?? []) : undefined,
  });
}

function toPoint(raw: unknown) {
  const x = number(record(raw)?.x);
  const y = number(record(raw)?.y);
  // Half a point is dropped whole; unlike values, points don't depend on their position. Comparing
  // with undefined keeps a coordinate of 0.
  return x === undefined || y === undefined ? undefined : { x, y };
}

export function isRenderableChart(spec: ChartSpec | undefined): boolean {
  if (!spec) return false;
  if (spec.type === 'scatter') return spec.series.some(({ points }) => points && points.length > 0);
  // One value that isn't null, in one series, is enough; a 0 counts.
  return (
    (spec.categories?.length ?? 0) > 0 && spec.series.some(({ values }) => values?.some((value) => value !== null))
  );
}

/**
 * The mark is read for every type, but has an effect only on these three.
 */
export const isStacked = ({ stacked, type }: ChartSpec) =>
  stacked === true && (type === 'area' || type === 'bar' || type === 'hbar');
