/*
 * Draws a chart as a ring with words in its hole, and lets a tap choose a slice. The spec becomes
 * slices, then a layout, which serves both the paths and the hit test. The focus belongs to the
 * parent: a tap only reports an index or null, and the new focus comes back as a prop that changes
 * the slices' opacity and the words. The entrance is decided at the first render and is either a
 * fade or a cover that withdraws.
 */
import { memo, useEffect, useState } from 'react';
import { View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  cancelAnimation,
  useAnimatedProps,
  useSharedValue,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import Svg, { G, Path } from 'react-native-svg';

import { tap } from '@/foundation/haptics';
import { usePictured } from '@/foundation/look/wallpaper';
import { ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import type { ChartSpec } from '@/message/readers/chart';
import { formatShare } from '@/message/readers/chart-numbers';

import { DRAW_MS, presence } from './chart-model';
import { valueText } from './number-text';
import { layoutPie, sliceAt, type PieLayout } from './pie-layout';
import type { PlotProps } from './plot-props';
import { PlotText } from './plot-text';
import { toSlices, type Slice } from './slices';
import { fitText } from './text-fit';

const NAME_SIZE = 12;
const VALUE_SIZE = 18;
/** Longer values are written short. */
const MOST_CHARACTERS = 8;

/** A ring of slices around their total. */
export const PiePlot = memo(function PiePlot({
  spec,
  width,
  height,
  focus,
  onFocus,
  draw,
  hues,
  ground,
  muted,
  ink,
}: PlotProps) {
  const side = Math.min(width, height);
  const slices = toSlices(spec, hues);
  const layout = layoutPie(slices, side);
  const isReduced = useReducedMotion();
  // Kept from the first render, so that a later change of `draw` or of the motion setting neither
  // starts the entrance nor cuts it off.
  const [sweeps] = useState(draw && !isReduced);
  const center = centerOf(spec, slices, focus, layout.nameRoom);

  const press = Gesture.Tap()
    .runOnJS(true)
    .onEnd(({ x, y }) => {
      // The touched view is exactly `side` wide and high, so x and y are already in the layout's
      // coordinates.
      const hit = sliceAt(layout, x, y);
      // A tap beside the ring or in its hole clears a focus. Without one it does nothing, not even
      // a haptic tap.
      if (hit === null && focus === null) return;
      tap();
      // A second tap on the focused slice lets go of it.
      onFocus(hit === focus ? null : hit);
    });

  return (
    <GestureDetector gesture={press} touchAction="pan-y">
      <View accessible role="img" aria-label={`${spec.title}: ${center.label}`} style={{ width: side, height: side }}>
        <Svg width={side} height={side}>
          <Ring layout={layout} sweeps={sweeps} ground={ground}>
            {layout.slices.map(({ key, color, d }, index) => (
              <Path key={key} d={d} fill={color} fillOpacity={presence(focus, index)} />
            ))}
          </Ring>
        </Svg>
        {center.texts.map(({ text, y, isValue }) => (
          <PlotText
            key={y}
            x={layout.cx}
            y={layout.cy + y}
            text={text}
            anchor="middle"
            size={isValue ? VALUE_SIZE : NAME_SIZE}
            isStrong={isValue}
            color={isValue ? ink : muted}
          />
        ))}
      </View>
    </GestureDetector>
  );
});

/** The words in the hole: of the focused slice, or of all. */
function centerOf(spec: ChartSpec, slices: readonly Slice[], focus: number | null, room: number) {
  // An index beyond the slices, as after the data shrank, also falls back to the total.
  const slice = focus === null ? undefined : slices[focus];
  if (!slice) {
    const total = totalText(
      spec,
      slices.reduce((sum, { value }) => sum + value, 0),
    );
    return {
      label: `Total ${total}`,
      texts: [
        { text: 'Total', y: -7, isValue: false },
        { text: total, y: 14, isValue: true },
      ],
    };
  }
  const value = totalText(spec, slice.value);
  const share = formatShare(slice.share);
  // Cut to the room in the hole. The accessible label uses the same shortened name.
  const name = fitText(slice.name, room, NAME_SIZE);
  return {
    label: `${name} ${value}, ${share}`,
    texts: [
      { text: name, y: -15, isValue: false },
      { text: value, y: 7, isValue: true },
      { text: share, y: 25, isValue: false },
    ],
  };
}

function totalText(spec: ChartSpec, value: number): string {
  const text = valueText(value, spec);
  // Percentages keep their full text whatever its length. The compact style carries no series, so
  // no extra digits are worked out for it.
  return text.length > MOST_CHARACTERS && spec.format !== 'percent' ? valueText(value, { format: 'compact' }) : text;
}

interface RingProps {
  layout: PieLayout;
  sweeps: boolean;
  ground: string;
  children: React.ReactNode;
}

/** The slices, which come in clockwise. Over a wallpaper nothing could cover them, so there they fade in. */
function Ring({ layout, sweeps, ground, children }: RingProps) {
  // Only the first answer counts: a wallpaper that changes midway must not swap one entrance for
  // the other, which would mount the slices anew and start again.
  const [fades] = useState(usePictured());
  if (!sweeps) return children;
  if (fades) return <FadingIn>{children}</FadingIn>;
  return (
    <>
      {children}
      <Sweep layout={layout} ground={ground} />
    </>
  );
}

/** Runs once from 0 to 1. */
function useDrawing(): SharedValue<number> {
  const progress = useSharedValue(0);
  useEffect(() => {
    progress.set(withTiming(1, { duration: DRAW_MS, easing: ease }));
    return () => cancelAnimation(progress);
  }, [progress]);
  return progress;
}

const AnimatedGroup = Animated.createAnimatedComponent(G);
const AnimatedPath = Animated.createAnimatedComponent(Path);

function FadingIn({ children }: { children: React.ReactNode }) {
  const progress = useDrawing();
  const fading = useAnimatedProps(() => ({ opacity: progress.get() }));
  return <AnimatedGroup animatedProps={fading}>{children}</AnimatedGroup>;
}

/** A cover over the ring that withdraws clockwise. */
function Sweep({ layout, ground }: { layout: PieLayout; ground: string }) {
  const { cx, cy, outer, inner } = layout;
  // The cover is one thick stroke along the middle of the ring. With a side of 200 the radii are
  // 98 and 62, so it runs at 80 with a width of 40, reaching 2 beyond each edge.
  const radius = (outer + inner) / 2;
  const around = 2 * Math.PI * radius;
  const progress = useDrawing();
  // The single dash is as long as the circle. Raising the offset shortens it from the path's end:
  // halfway through, only the first half of the path is still covered.
  const withdrawing = useAnimatedProps(() => ({ strokeDashoffset: progress.get() * around }));
  // Both halves run anticlockwise from the top, so the end of the path lies just right of the top.
  // The stroke vanishes there first, and the slices appear clockwise.
  const half = (y: number) => `A${radius} ${radius} 0 1 0 ${cx} ${y}`;
  return (
    <AnimatedPath
      d={`M${cx} ${cy - radius}${half(cy + radius)}${half(cy - radius)}`}
      fill="none"
      stroke={ground}
      strokeWidth={outer - inner + 4}
      strokeDasharray={[around, around]}
      animatedProps={withdrawing}
    />
  );
}
