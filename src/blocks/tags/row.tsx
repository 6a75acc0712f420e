/*
 * Lays children side by side in one of three ways, chosen from what the elements are and what is
 * written on them. Written widths come first, then natural sizes for mixed or small things, and
 * last even columns whose number per line follows the measured width. Every way ends in `Cells`,
 * with its own defaults for gap and alignment.
 */
import type { ViewStyle } from 'react-native';

import { byWord } from '@/foundation/by-word';
import { clamp } from '@/foundation/clamp';

import { widthOf } from '../attributes';
import { groupNodes } from '../frame/groups';
import type { UiPartProps } from '../frame/runtime';
import { useBlockWidth } from '../frame/use-block-width';
import { GAPS } from '../measures';
import { elementsOf } from '../ui-node';

import { Cells, EVEN, LOOSE, NATURAL } from './cells';

/**
 * Words in one string share a value: `top` and `start` both give `flex-start`.
 */
const ALIGNMENTS = byWord<ViewStyle['alignItems']>([
  ['start top', 'flex-start'],
  ['center middle', 'center'],
  ['end bottom', 'flex-end'],
  ['stretch', 'stretch'],
]);

const JUSTIFIED = byWord<ViewStyle['justifyContent']>([
  ['start left', 'flex-start'],
  ['center', 'center'],
  ['end right', 'flex-end'],
  ['between space-between', 'space-between'],
]);

/** What looks best as a column beside others. */
const COLUMNS = new Set(
  (
    'card col stat callout progress input slider choice toggle quiz list checklist steps table details image chart ' +
    'text quote tabs'
  ).split(' '),
);

/** The narrowest column, in points. */
const LEAST = 136;

/** How many columns of a least width fit. */
export const columnsIn = (width: number, least: number, gap: number, most: number) =>
  clamp(Math.floor((width + gap) / (least + gap)), 1, Math.max(1, most));

export function UiRow({ node: { attrs, children }, style }: UiPartProps) {
  const { width, onLayout } = useBlockWidth();
  const groups = groupNodes(children);
  const elements = elementsOf(children);
  // A word that isn't known stays undefined here, so that each branch below can fill in its own
  // default.
  const written = {
    gap: GAPS.get(attrs.get('gap') ?? ''),
    align: ALIGNMENTS.get(attrs.get('align') ?? ''),
    justify: JUSTIFIED.get(attrs.get('justify') ?? ''),
  };
  const shared = { groups, style, onLayout };

  // One element with a usable width is enough to keep the whole row on a single line.
  if (elements.some((element) => widthOf(element.attrs.get('width')))) {
    const { gap = 12, align = 'flex-start', justify } = written;
    return <Cells {...shared} cell={LOOSE} wraps={false} gap={gap} align={align} justify={justify} />;
  }
  const { gap = 8 } = written;
  // `every` is true for an empty list, so a row without elements, such as bare text, needs the
  // length check to land here.
  if (elements.length === 0 || !elements.every(({ tag }) => COLUMNS.has(tag))) {
    const { align = 'center', justify } = written;
    return <Cells {...shared} cell={NATURAL} gap={gap} align={align} justify={justify} />;
  }
  // At a width of 390 and a gap of 8, (390 + 8) / (136 + 8) is 2.76, so two columns stand on a
  // line, or one if there is only one group.
  const { align = 'stretch' } = written;
  return (
    <Cells
      {...shared}
      cell={align === 'stretch' ? EVEN : LOOSE}
      gap={gap}
      align={align}
      perLine={columnsIn(width, LEAST, gap, groups.length)}
    />
  );
}
