import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  FadeIn,
  FadeOut,
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
  withRepeat,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';

import { duration, ease } from '@/foundation/motion';
import { useColors } from '@/foundation/theme/theme';
import { useAppActive } from '@/foundation/visibility';

import { TAP } from '../metrics';
import { barShare, type Levels } from './levels';

interface Props {
  levels: SharedValue<Levels>;
  /** The recording is over and being read. */
  settled: boolean;
}

const COMES = FadeIn.duration(duration.fast);
const GOES = FadeOut.duration(duration.fast);

/** Stands in the field's place while the person speaks. */
export const RecordingStrip = (props: Props) => (
  <Animated.View
    entering={COMES}
    exiting={GOES}
    accessible
    role="progressbar"
    aria-label={props.settled ? 'Transcribing' : 'Recording'}
    style={styles.strip}
  >
    <Waveform {...props} />
  </Animated.View>
);

/** In points. */
const BAR = 3;
const GAP = 2;
/** At silence. */
const MIN_BAR = 3;
const MAX_BAR = 26;

/** In milliseconds. */
const BAR_EASE_MS = 90;
const SWEEP_MS = 1300;

/** What the bars lose once they are settled. */
const SHRINK = 0.55;
const DIM = 0.6;
/** How far the light that sweeps over them reaches, in lengths of the strip. */
const GLOW = 0.2;

/** The newest level stands at the right, and pushes the others to the left. */
function Waveform({ levels, settled }: Props) {
  const [width, setWidth] = useState(0);
  const count = Math.max(0, Math.floor((width + GAP) / (BAR + GAP)));
  const settle = useDerivedValue(() => withTiming(settled ? 1 : 0, { duration: duration.base, easing: ease }));
  const sweep = useSharedValue(0);
  const sweeps = useAppActive() && settled;
  useEffect(() => {
    sweep.set(0);
    if (!sweeps) return;
    sweep.set(withRepeat(withTiming(1, { duration: SWEEP_MS, easing: Easing.linear }), -1));
    return () => cancelAnimation(sweep);
  }, [sweep, sweeps]);

  return (
    <View aria-hidden onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)} style={styles.bars}>
      {Array.from({ length: count }, (_, place) => (
        <Bar key={count - place} {...{ levels, settle, sweep }} age={count - 1 - place} last={Math.max(1, count - 1)} />
      ))}
    </View>
  );
}

interface BarProps {
  levels: SharedValue<Levels>;
  settle: Pick<SharedValue<number>, 'get'>;
  sweep: SharedValue<number>;
  /** How many bars stand to the right of it. */
  age: number;
  last: number;
}

function Bar({ levels, settle, sweep, age, last }: BarProps) {
  const { foreground } = useColors();
  const style = useAnimatedStyle(() => {
    const heard = levels.get();
    const level = heard[heard.length - 1 - age] ?? 0;
    const height = MIN_BAR + (MAX_BAR - MIN_BAR) * barShare(level) * (1 - SHRINK * settle.get());
    const centre = sweep.get() * (1 + 2 * GLOW) - GLOW;
    const glow = Math.max(0, 1 - Math.abs(1 - age / last - centre) / GLOW);
    return {
      height: withTiming(height, { duration: BAR_EASE_MS }),
      opacity: 1 - settle.get() * DIM * (1 - glow),
    };
  });
  return <Animated.View style={[styles.bar, { backgroundColor: foreground }, style]} />;
}

const styles = StyleSheet.create({
  strip: { position: 'absolute', left: 0, right: 0, bottom: 0, height: TAP, paddingHorizontal: 6 },
  bars: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: GAP,
    overflow: 'hidden',
  },
  bar: { width: BAR, borderRadius: BAR / 2, flexShrink: 0 },
});
