/*
 * Lays an opaque sheet with moving light and a word over a picture's frame, then fades it out and
 * unmounts it. The outer component decides only whether the sheet is mounted, while the inner one
 * owns two opacities, one for the whole sheet and one for the words nested in it. When painting
 * turns false the sheet fades, and the end of that fade hops from the UI thread back to React to
 * unmount it. The start of the glow's reveal takes the words away earlier, and its end is passed
 * on to the parent.
 */
import { createElement, useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { Breath } from '@/controls/shine/breath';
import { useShineProgress } from '@/controls/shine/shine-progress';
import { Shimmer } from '@/controls/shine/shimmer';
import { easeOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { createThemedStyles } from '@/foundation/theme/theme';
import { useRowNear } from '@/foundation/visibility';

import { loadSkiaGlow, paintGlowAvailable } from './load-glow';
import { PaintingBeam } from './painting-beam';

interface Props {
  painting: boolean;
  /** The person wants it to stop. */
  stopping: boolean;
  /** Of the frame's corners. */
  radius: number;
  /** The picture that the glow turns into. */
  revealSrc?: string;
  onRevealEnd: () => void;
}

const COVER_FADE = { duration: 350, easing: easeOut };
const WORDS_FADE = { duration: 600, easing: easeOut };

/** Lies over the frame of a picture while that is being painted, and takes itself away. */
export function PaintingCover(props: Props) {
  const { painting } = props;
  const isReduced = useReducedMotion();
  const [isPresent, setIsPresent] = useState(painting);
  // Setting state while rendering makes React render again before anything is shown, so the
  // picture never stands uncovered for a frame.
  if (painting && !isPresent) setIsPresent(true);
  // With reduced motion the cover leaves at once, without waiting for the end of a fade.
  if (!painting && isPresent && isReduced) setIsPresent(false);
  return isPresent && <Cover {...props} onGone={() => setIsPresent(false)} />;
}

function Cover({ painting, stopping, radius, revealSrc, onRevealEnd, onGone }: Props & { onGone: () => void }) {
  const styles = useStyles();
  const isReduced = useReducedMotion();
  const isNear = useRowNear();
  const [hasBegun, setHasBegun] = useState(false);
  const cover = useSharedValue(1);
  const words = useSharedValue(1);

  // The parent passes a new arrow with each render. Holding on to the first one keeps the effect
  // below from running again and restarting the fade, and it stays correct because a state setter
  // never changes.
  const [gone] = useState(() => onGone);
  useEffect(() => {
    // Setting a plain value cancels a fade that is under way, so a painting that starts again gets
    // its full cover back.
    if (painting) return cover.set(1);
    cover.set(
      withTiming(0, COVER_FADE, (isOver) => {
        'worklet';
        // A cancelled fade also calls back, but with isOver false. Without this check a cover that
        // is needed again would be unmounted.
        if (isOver) scheduleOnRN(gone);
      }),
    );
  }, [cover, gone, painting]);
  useEffect(() => {
    // The words leave while the sheet itself is still opaque, so they don't lie over the picture
    // that the glow turns into.
    if (hasBegun) words.set(isReduced ? 0 : withTiming(0, WORDS_FADE));
  }, [hasBegun, isReduced, words]);

  const fading = useAnimatedStyle(() => ({ opacity: cover.get() }));
  const fadingWords = useAnimatedStyle(() => ({ opacity: words.get() }));
  const text = (
    <Text maxFontSizeMultiplier={1.3} style={styles.words}>
      {stopping ? 'Stopping…' : 'Generating…'}
    </Text>
  );
  return (
    <Animated.View
      accessible={painting}
      role={painting ? 'progressbar' : undefined}
      aria-label={painting ? 'Painting an image' : undefined}
      aria-hidden={!painting}
      style={[styles.cover, fading]}
    >
      <PaintGlow
        active={painting}
        radius={radius}
        revealSrc={revealSrc}
        onRevealStart={() => setHasBegun(true)}
        onRevealEnd={onRevealEnd}
      />
      <Animated.View style={fadingWords}>
        {paintGlowAvailable() ? (
          <GlowWords active={isNear && painting && !hasBegun}>{text}</GlowWords>
        ) : (
          <Shimmer ground="surface" active={isNear && painting}>
            {text}
          </Shimmer>
        )}
      </Animated.View>
    </Animated.View>
  );
}

interface GlowProps extends Pick<Props, 'radius' | 'revealSrc' | 'onRevealEnd'> {
  active: boolean;
  onRevealStart: () => void;
}

/** What moves behind the words: a field of colours that can turn into the picture, or a rim of light. */
function PaintGlow({ active, radius, ...reveal }: GlowProps) {
  const glow = loadSkiaGlow();
  // The beam gets no reveal callbacks, so here hasBegun stays false and the words go only when the
  // whole cover fades.
  if (!glow) return <PaintingBeam active={active} radius={radius} />;
  return createElement(glow, reveal);
}

/**
 * A component of its own, because the hook may run only where this branch is mounted.
 */
const GlowWords = ({ active, children }: { active: boolean; children: ReactNode }) => (
  <Breath progress={useShineProgress(active)} strength={0.35}>
    {children}
  </Breath>
);

/**
 * Touches pass through the cover to what lies beneath, even while it is opaque.
 */
const useStyles = createThemedStyles((colors) => ({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.surface,
    pointerEvents: 'none',
  },
  words: { fontSize: 13.5, lineHeight: 18, fontWeight: '500', color: colors.foregroundSoft },
}));
