/*
 * Draws usage over a period as a line, with a dashed line on to the forecast if there is one. The
 * outer component measures the room it gets, and the inner one lays out the pace for that width
 * and paints it. Nothing is painted before the first measurement.
 */
import { useMemo, useState } from 'react';
import { View } from 'react-native';
import Svg, { Circle, Line, Path, Text } from 'react-native-svg';

import type { Pace } from '@/billing/usage/pace';
import { layOutPace, PACE_HEIGHT } from '@/billing/usage/pace-layout';
import { formatShortDay } from '@/billing/usage/usage-formats';
import { useColors } from '@/foundation/theme/theme';
import { RNHostView } from '@/kit/host';
import { frame } from '@/kit/modifiers';
import { HStack } from '@/kit/stacks';
import { drawnFont } from '@/platform/styles';

/** The line on which the dates stand. */
const DATES = PACE_HEIGHT - 4;

interface PaceChartProps {
  pace: Pace;
  now: number;
}

/** The period so far, and dashed where it leads. */
export function PaceChart({ pace, now }: PaceChartProps) {
  // Zero means not yet measured. Widths are rounded, so a change by a fraction that rounds to the
  // same number causes no new layout.
  const [width, setWidth] = useState(0);
  return (
    <HStack modifiers={[frame({ maxWidth: Infinity, height: PACE_HEIGHT })]}>
      <RNHostView>
        <View
          accessible
          role="img"
          aria-label={pace.verdict}
          onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
          style={{ height: PACE_HEIGHT, pointerEvents: 'none' }}
        >
          {width > 0 && <Drawing pace={pace} now={now} width={width} />}
        </View>
      </RNHostView>
    </HStack>
  );
}

/**
 * Later shapes lie over earlier ones, so the dot for the present comes after the usage line and
 * the forecast, and covers the point where they meet.
 */
function Drawing({ pace, now, width }: PaceChartProps & { width: number }) {
  const { foreground, foregroundMuted, input } = useColors();
  // The now passed in is a time, while the layout's now is the point where that time falls in the
  // drawing.
  const layout = useMemo(() => layOutPace(pace, now, width), [now, pace, width]);
  const { left, right, floor, ceiling, forecast } = layout;
  // Shared by the floor and the ceiling, which differ only in height and dashes.
  const across = { x1: left, x2: right, stroke: input, strokeWidth: 1 };
  const words = { fontFamily: drawnFont, fontSize: 11, fill: foregroundMuted };
  return (
    <Svg width={width} height={PACE_HEIGHT}>
      <Line {...across} y1={floor} y2={floor} />
      <Line {...across} y1={ceiling} y2={ceiling} strokeDasharray="2 3" />
      <Text {...words} x={left} y={ceiling - 6}>
        {layout.topLabel}
      </Text>
      <Path d={layout.wash} fill={foreground} fillOpacity={0.08} />
      <Path d={layout.usage} fill="none" stroke={foreground} strokeWidth={2} strokeLinejoin="round" strokeLinecap="round" />
      {forecast && (
        <Line
          x1={layout.now.x}
          y1={layout.now.y}
          x2={forecast.x}
          y2={forecast.y}
          stroke={foreground}
          strokeOpacity={0.4}
          strokeWidth={2}
          strokeDasharray="3 4"
          strokeLinecap="round"
        />
      )}
      <Circle cx={layout.now.x} cy={layout.now.y} r={3.5} fill={foreground} />
      <Text {...words} x={left} y={DATES}>
        {formatShortDay(pace.periodStart)}
      </Text>
      <Text {...words} x={right} y={DATES} textAnchor="end">
        {`${pace.hasReset ? 'resets ' : ''}${formatShortDay(pace.domainEnd)}`}
      </Text>
    </Svg>
  );
}
