import { useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { STEP_GLYPH } from '@/controls/step/step-glyph';
import { useLingering } from '@/controls/use-lingering';
import { smoothOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { LiveMark, MARK_SIZE } from '../live-mark/live-mark';
import { Appear } from './appear';

/** The mark has left by then. */
const LINGER_MS = 300;
const GLIDE = { duration: 250, easing: smoothOut };

interface ActivityGlyphProps {
  live: boolean;
  /** Live, with no step under way yet. */
  waiting?: boolean;
  dotsOnly?: boolean;
  /** Stands in for the live mark. */
  mark?: ReactNode;
  /** The width of what stands here once the work is done. */
  width?: number;
  /** What stands here once the work is done. */
  children: ReactNode;
}

/** Stands before the words of a run of steps: the live mark while there is work, then the glyphs of what was done. */
export function ActivityGlyph(props: ActivityGlyphProps) {
  const { live, waiting = false, dotsOnly = false, mark, width = STEP_GLYPH, children } = props;
  const [arrived] = useState(live);
  const isReduced = useReducedMotion();
  const hasMark = useLingering(live, LINGER_MS);
  const settles = arrived && !isReduced;
  const isSettling = settles && !live && hasMark;

  return (
    <View style={styles.slot}>
      {isSettling && width !== STEP_GLYPH ? (
        <GlidingSpacer width={width} />
      ) : (
        <View style={{ width: live ? STEP_GLYPH : width }} />
      )}
      {!live && (
        <View style={styles.glyph}>
          {settles ? (
            <Appear fadeMs={180} growMs={250} from={0.5}>
              {children}
            </Appear>
          ) : (
            children
          )}
        </View>
      )}
      {hasMark && (live || !isReduced) && (
        <View style={styles.mark}>
          <LiveMark waiting={waiting} leaving={!live} dotsOnly={dotsOnly} mark={mark} />
        </View>
      )}
    </View>
  );
}

/** Makes room for several glyphs where the mark stood. */
function GlidingSpacer({ width }: { width: number }) {
  const room = useSharedValue(STEP_GLYPH);
  useEffect(() => room.set(withTiming(width, GLIDE)), [room, width]);
  const gliding = useAnimatedStyle(() => ({ width: room.get() }));
  return <Animated.View style={gliding} />;
}

const MARK_OUTSET = (STEP_GLYPH - MARK_SIZE) / 2;

const styles = StyleSheet.create({
  slot: { height: STEP_GLYPH, flexDirection: 'row', flexShrink: 0 },
  glyph: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  mark: { position: 'absolute', top: MARK_OUTSET, left: MARK_OUTSET },
});
