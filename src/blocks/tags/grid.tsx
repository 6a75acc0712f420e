/*
 * Lays element children out in cells, with a number of columns that depends on both the attribute
 * and the measured width of the block.
 */
import { clamp } from '@/foundation/clamp';

import { attr } from '../attributes';
import type { UiPartProps } from '../frame/runtime';
import { useBlockWidth } from '../frame/use-block-width';
import { elementsOf } from '../ui-node';

import { Cells, EVEN } from './cells';
import { columnsIn } from './row';

const GAP = 8;
/** The narrowest column for each number of columns, in points. */
const LEAST: Readonly<Record<number, number>> = { 2: 240, 3: 200, 4: 150 };

/**
 * Text that gives no number counts as 2, and "9" is held to 4. The clamp leaves 2, 3 or 4, which
 * are the keys of LEAST, so a wider range would need new entries there.
 */
export function gridColumns(written: string | undefined, width: number): number {
  const columns = clamp(Number.parseInt(written ?? '', 10) || 2, 2, 4);
  return columnsIn(width, LEAST[columns]!, GAP, columns);
}

export function UiGrid({ node: { attrs, children }, style }: UiPartProps) {
  const { width, onLayout } = useBlockWidth();
  return (
    <Cells
      groups={elementsOf(children).map((node) => ({ kind: 'block', node }))}
      cell={EVEN}
      gap={GAP}
      align="stretch"
      perLine={gridColumns(attr(attrs, 'cols', 'columns'), width)}
      style={style}
      onLayout={onLayout}
    />
  );
}
