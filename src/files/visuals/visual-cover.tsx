import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, { cancelAnimation, Easing, useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';

import { MakingScene } from '@/controls/making-scene';
import { Shimmer } from '@/controls/shine/shimmer';
import { useLingering } from '@/controls/use-lingering';
import { easeOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useColors } from '@/foundation/theme/theme';
import { useRowNear } from '@/foundation/visibility';
import { saidAs } from '@/platform/said-as';

import { WINDOW_IN_DELAY_MS, WINDOW_IN_MS } from '../peeks/timings';
import { LiveRoller } from '../roller/live-roller';
import { sourceRows } from '../roller/roller-rows';
import type { BodySource } from '../roller/use-body-tail';

const LEAVE_MS = WINDOW_IN_DELAY_MS + WINDOW_IN_MS + 60;
const AFTER_CODE = { duration: WINDOW_IN_MS, easing: Easing.bezier(0.4, 0, 0.2, 1) };
const PLAIN = { duration: 350, easing: easeOut };

/** The code that rolls over the cover while the visual is written. */
interface CoverRoll {
  source: BodySource | null;
  visible: number;
  height: number;
  language?: string;
  running: boolean;
}

interface Props {
  covering: boolean;
  /** The visual is being written. */
  drawing?: boolean;
  roll?: CoverRoll;
  ground?: 'surface' | 'background';
  /** Code has just rolled where the cover lies. */
  afterCode?: boolean;
}

/** Lies over a frame until its page is up. */
export function VisualCover(props: Props) {
  return useLingering(props.covering, LEAVE_MS) && <Cover {...props} />;
}

function Cover({ covering, drawing = false, roll, ground = 'surface', afterCode = false }: Props) {
  const colors = useColors();
  const isReduced = useReducedMotion();
  const [wasDrawing, setWasDrawing] = useState(drawing);
  if (covering && wasDrawing !== drawing) setWasDrawing(drawing);
  // Rows that have rolled in stay until the page is up, though nothing is written any more.
  const [hasRolled, setHasRolled] = useState(false);
  if (roll?.source && !hasRolled) setHasRolled(true);
  const isLate = afterCode || (wasDrawing && roll !== undefined);

  const opacity = useSharedValue(1);
  useEffect(() => {
    if (covering) opacity.set(1);
    else if (isReduced) opacity.set(0);
    else opacity.set(isLate ? withDelay(WINDOW_IN_DELAY_MS, withTiming(0, AFTER_CODE)) : withTiming(0, PLAIN));
    return () => cancelAnimation(opacity);
  }, [covering, isLate, isReduced, opacity]);
  const fading = useAnimatedStyle(() => ({ opacity: opacity.get() }));

  const face = (
    <Animated.View style={[styles.face, fading]}>
      <Drawing />
    </Animated.View>
  );
  return (
    <View
      {...(wasDrawing && saidAs('Drawing'))}
      style={[StyleSheet.absoluteFill, { pointerEvents: covering ? 'auto' : 'none' }]}
    >
      <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: colors[ground] }, fading]} />
      {wasDrawing && roll && (hasRolled ? <Roll roll={roll} covering={covering} ground={ground} face={face} /> : face)}
    </View>
  );
}

interface RollProps {
  roll: CoverRoll;
  covering: boolean;
  ground: 'surface' | 'background';
  face: React.ReactNode;
}

const Roll = ({ roll: { source, ...window }, covering, ground, face }: RollProps) => (
  <LiveRoller
    {...window}
    sourceKind={source?.kind}
    sourceId={source?.id}
    expand={sourceRows}
    fallback={face}
    stage={covering ? 'roll' : 'leave'}
    ground={ground}
  />
);

function Drawing() {
  const isNear = useRowNear();
  const { foregroundMuted } = useColors();
  return (
    <Shimmer active={isNear} ground="surface" style={styles.drawing}>
      <MakingScene kind="drawing" size={40} />
      <Text style={[styles.word, { color: foregroundMuted }]}>Drawing…</Text>
    </Shimmer>
  );
}

const styles = StyleSheet.create({
  face: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  drawing: { alignItems: 'center', gap: 8 },
  word: { fontSize: 13, lineHeight: 18 },
});
