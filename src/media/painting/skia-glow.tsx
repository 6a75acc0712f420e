/*
 * Draws the moving field of colours with a shader on a Skia canvas and turns it into the finished
 * picture. The reveal address is read into blurred levels, and their arrival starts the reveal.
 * From then on the clock supplies the uniforms and reports the end. If the levels turn out to be
 * null, the end is reported at once, so that whoever waits for it isn't held up.
 */
import type { SkImage } from '@shopify/react-native-skia';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useTheme } from '@/foundation/theme/theme';
import { useMotionVisible, useRowNear } from '@/foundation/visibility';
import { loadSkia } from '@/platform/skia';
import { useSteadyCallback } from '@/platform/steady-callback';

import { useGlowClock } from './glow-clock';
import { PAINT_SKSL } from './paint-shader';
import { usePictureLevels, type PictureLevels } from './picture-levels';

// This module is loaded only where there is a GPU canvas.
const { Canvas, ColorShader, Fill, FilterMode, ImageShader, MipmapMode, Shader, Skia } = loadSkia();

/**
 * Compiled once when the module loads. Make gives null for a shader that the canvas can't compile,
 * and then no canvas is mounted below.
 */
const shader = Skia.RuntimeEffect.Make(PAINT_SKSL);

/** Whether the phone's canvas understands the shader. */
export const SKIA_GLOW_READY = shader !== null;

export interface GlowProps {
  /** The picture to reveal, once it has loaded. */
  revealSrc?: string;
  onRevealStart: () => void;
  onRevealEnd: () => void;
}

/**
 * Levels of different pixel sizes are all stretched to the same unit square, so the shader can
 * read each of them at the same coordinates.
 */
const UNIT = { x: 0, y: 0, width: 1, height: 1 };
/**
 * The sharp level can be far larger than its place on the screen, and mipmaps keep it from
 * shimmering when drawn smaller.
 */
const SHARP = { filter: FilterMode.Linear, mipmap: MipmapMode.Linear };
const FADE_IN = { duration: 300 };

/** The field of colours that stands where a picture is being painted, and turns into it. */
export function SkiaGlow({ revealSrc, onRevealStart, onRevealEnd }: GlowProps) {
  const { isDark } = useTheme();
  const isNear = useRowNear();
  const isVisible = useMotionVisible();
  const levels = usePictureLevels(revealSrc);
  const [hasEnded, setHasEnded] = useState(false);
  // Ending also sets running to false, so the clock doesn't go on behind a finished picture.
  const end = () => {
    setHasEnded(true);
    onRevealEnd();
  };

  // Without levels the picture is simply there.
  const begin = useSteadyCallback(() => (levels ? onRevealStart() : onRevealEnd()));
  useEffect(() => {
    // Undefined means that the levels are still being read. Taken for null, it would end the
    // reveal before it had begun.
    if (levels !== undefined) begin();
  }, [begin, levels]);

  // The colours also move while the levels are undefined, which covers the whole time of painting.
  // Only null, a finished reveal or being out of sight stops them.
  const { host, onLayout, uniforms } = useGlowClock({
    dark: isDark,
    running: isNear && isVisible && !hasEnded && levels !== null,
    picture: levels ?? null,
    onEnd: end,
  });

  const shown = useSharedValue(0);
  useEffect(() => shown.set(withTiming(1, FADE_IN)), [shown]);
  const fade = useAnimatedStyle(() => ({ opacity: shown.get() }));
  return (
    <Animated.View ref={host} collapsable={false} aria-hidden onLayout={onLayout} style={[styles.host, fade]}>
      {isNear && shader && (
        <Canvas colorSpace="srgb" style={StyleSheet.absoluteFill}>
          <Fill>
            <Shader source={shader} uniforms={uniforms}>
              {LEVELS.map((name) => (
                <Level key={name} image={levels?.[name]} sharp={name === 'sharp'} />
              ))}
            </Shader>
          </Fill>
        </Canvas>
      )}
    </Animated.View>
  );
}

/** In the order in which the shader names them. */
const LEVELS = ['sharp', 'soft', 'softer', 'softest'] as const satisfies (keyof PictureLevels)[];

/**
 * The shader's children are matched by position, so each of the four places must be filled. Black
 * holds the place until the image is there.
 */
const Level = ({ image, sharp }: { image?: SkImage; sharp: boolean }) =>
  image ? (
    <ImageShader image={image} fit="fill" rect={UNIT} tx="clamp" ty="clamp" sampling={sharp ? SHARP : undefined} />
  ) : (
    <ColorShader color="black" />
  );

const styles = StyleSheet.create({ host: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
