/*
 * Draws the slices as a ring with a title and a value in its middle. Colours differ only in the
 * opacity of the theme's foreground. The chart is hidden from accessibility, while the words in
 * the middle are not.
 */
import type { Slice } from '@/billing/usage/model-mix';
import { withAlpha } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';
import { Chart } from '@/kit/chart';
import { accessibilityHidden, font, frame, lineLimit, minimumScaleFactor, monospacedDigit, padding } from '@/kit/modifiers';
import { QUIET } from '@/kit/rows/bare-row';
import { VStack, ZStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

interface MixDonutProps {
  slices: readonly Slice[];
  title: string;
  value: string;
}

const SIZE = 176;
const HOLE = 0.56;
/**
 * The hole is 176 × 0.56 = 98.56 across, floored to 98. Taking off 20 leaves 78 for the words,
 * clear of the ring.
 */
const TEXT_WIDTH = Math.floor(SIZE * HOLE) - 20;
/**
 * Opacity stays at 1 because each slice's colour already carries its own.
 */
const PIE = { innerRadius: HOLE, angularInset: 1.5, opacity: 1 };

/** The slices around what they come to. */
export function MixDonut({ slices, title, value }: MixDonutProps) {
  const { foreground } = useColors();
  const data = slices.map(({ key, value: y, opacity }) => ({ x: key, y, color: withAlpha(foreground, opacity) }));
  return (
    <ZStack modifiers={[frame({ maxWidth: Infinity }), padding({ vertical: 8 })]}>
      <Chart type="pie" data={data} pieStyle={PIE} modifiers={[frame({ width: SIZE, height: SIZE }), accessibilityHidden()]} />
      <VStack spacing={2} modifiers={[frame({ width: TEXT_WIDTH })]}>
        <Text modifiers={[font({ textStyle: 'caption' }), QUIET, lineLimit(1)]}>{title}</Text>
        <Text modifiers={[font({ textStyle: 'headline' }), monospacedDigit(), lineLimit(1), minimumScaleFactor(0.7)]}>{value}</Text>
      </VStack>
    </ZStack>
  );
}
