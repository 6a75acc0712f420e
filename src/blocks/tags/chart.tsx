/*
 * Turns a chart element into a chart card. useWish gathers the attributes and series children into
 * a plain object, readChartSpec decides whether that can be drawn, and UiChart shows the result.
 * Until the element is closed the card is only pending, so half-written data is never reported as
 * a failure. Once closed, the card gets the spec, or NoChart takes its place if there is none.
 */
import IconAlertCircle from '@tabler/icons-react-native/IconAlertCircle';
import { useMemo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { ChartCard } from '@/charts/chart-card';
import { byWord } from '@/foundation/by-word';
import { Icon } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';
import { readChartSpec, type ChartSpec } from '@/message/readers/chart';

import { attr, flag } from '../attributes';
import { useOnSurface, type UiPartProps } from '../frame/runtime';
import { useUiText, useUiValues } from '../frame/ui-text';
import { type } from '../measures';
import { elementsOf, type UiElement } from '../ui-node';
import { formatValue } from '../ui-values';

const TYPES = byWord<ChartSpec['type']>([
  ['line', 'line'],
  ['area', 'area'],
  ['bar column', 'bar'],
  ['hbar horizontal', 'hbar'],
  ['pie donut', 'pie'],
]);

/**
 * Whatever lies beyond these limits is cut off without a notice, before the spec is read.
 */
const MOST_CATEGORIES = 60;
const MOST_SERIES = 8;

/** What the markup asks for, which may not be possible to draw. */
function useWish({ attrs, children }: UiElement): object {
  const textOf = useUiText();
  const values = useUiValues();
  const title = textOf(attrs.get('title')) ?? 'Chart';
  // The categories set the length of every series, so they have to be read first.
  const categories = values.list(attr(attrs, 'labels', 'categories', 'x')).slice(0, MOST_CATEGORIES).map(formatValue);
  // Fits the numbers to the categories by position. Three categories with the numbers 4 and 7 give
  // 4, 7, null; numbers past the last category are dropped, and with no categories the values are
  // empty too.
  const series = ({ attrs: own }: Pick<UiElement, 'attrs'>, name: string) => {
    const numbers = values.numbers(attr(own, 'values', 'data'));
    return { name, values: categories.map((_, index) => numbers[index] ?? null) };
  };
  const several = elementsOf(children, 'series').slice(0, MOST_SERIES);
  // With series children, each brings its own numbers, and an unnamed second one is called "Series
  // 2". Without them, the chart's own attributes serve as the single series, named after the title
  // if nothing else is given.
  return {
    type: TYPES.get(attrs.get('type') ?? '') ?? 'bar',
    title,
    subtitle: textOf(attrs.get('subtitle')),
    categories,
    series:
      several.length > 0
        ? several.map((one, index) => series(one, textOf(attr(one.attrs, 'name', 'label', 'title')) ?? `Series ${index + 1}`))
        : [series({ attrs }, textOf(attr(attrs, 'name', 'series')) ?? title)],
    stacked: flag(attrs, 'stacked'),
    format: textOf(attrs.get('format')),
    currency: textOf(attrs.get('currency')),
    xLabel: textOf(attr(attrs, 'xlabel', 'x-label')),
    yLabel: textOf(attr(attrs, 'ylabel', 'y-label')),
    source: textOf(attrs.get('source')),
  };
}

export function UiChart({ node, style }: UiPartProps) {
  const onSurface = useOnSurface();
  // The wish is a new object on every render, so its text is what gets compared: equal content
  // gives an equal string, and the memo below keeps its spec.
  const wish = JSON.stringify(useWish(node));
  // The same chart for as long as nothing in it differs.
  const spec = useMemo(() => readChartSpec(JSON.parse(wish)), [wish]);
  // Failure is judged only on a closed element, because more values may still arrive before that.
  if (node.closed && !spec) return <NoChart style={style} />;
  return (
    <View style={[{ minWidth: 0 }, style]}>
      <ChartCard chart={node.closed ? spec : undefined} pending={!node.closed} inset={onSurface} />
    </View>
  );
}

/**
 * Keeps the caller's style, so the message stands where the chart would have been.
 */
function NoChart({ style }: Pick<UiPartProps, 'style'>) {
  const { foregroundMuted } = useColors();
  return (
    <View style={[styles.failed, style]}>
      <Icon sf="exclamationmark.circle.fill" fallback={IconAlertCircle} size={16} ink="foregroundMuted" />
      <Text style={[type.subtitle, { flexShrink: 1, color: foregroundMuted }]}>Couldn’t draw this chart</Text>
    </View>
  );
}

const styles = StyleSheet.create({ failed: { flexDirection: 'row', alignItems: 'center', gap: 8, minWidth: 0 } });
