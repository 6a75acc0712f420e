/*
 * Draws one line of the chart's legend: a swatch, the model's label, and up to two figures. The
 * swatch applies the slice's opacity to the theme's foreground colour, as the donut does, so the
 * two match.
 */
import type { Slice } from '@/billing/usage/model-mix';
import { withAlpha } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';
import { foregroundStyle, frame, layoutPriority, lineLimit, monospacedDigit } from '@/kit/modifiers';
import { QUIET } from '@/kit/rows/bare-row';
import { RoundedRectangle } from '@/kit/shapes';
import { HStack, Spacer } from '@/kit/stacks';
import { Text } from '@/kit/text';

interface LegendRowProps {
  slice: Slice;
  value: string | null;
  /**
   * The share is rounded to a whole percent: 0.256 shows as 26%. Rounded shares may not add up to
   * exactly 100.
   */
  showsShare: boolean;
}

const FIGURE = [QUIET, monospacedDigit(), lineLimit(1), layoutPriority(1)];

export function LegendRow({ slice, value, showsShare }: LegendRowProps) {
  const { foreground } = useColors();
  return (
    <HStack spacing={10}>
      <RoundedRectangle
        cornerRadius={3}
        modifiers={[foregroundStyle(withAlpha(foreground, slice.opacity)), frame({ width: 10, height: 10 })]}
      />
      <Text modifiers={[lineLimit(2)]}>{slice.label}</Text>
      <Spacer />
      {value && <Text modifiers={FIGURE}>{value}</Text>}
      {showsShare && (
        <Text modifiers={[...FIGURE, frame({ minWidth: 44, alignment: 'trailing' })]}>{`${Math.round(100 * slice.share)}%`}</Text>
      )}
    </HStack>
  );
}
