/*
 * Runs the orb on the GPU: a frame callback steps the motion on the UI thread and puts fresh
 * uniforms into a shared value that the shader reads. React renders for changes of size, theme or
 * reduced motion, not for frames.
 */
import { useEffect, useState } from 'react';
import { PixelRatio, StyleSheet, View } from 'react-native';
import { useFrameCallback, useSharedValue, type FrameInfo } from 'react-native-reanimated';

import { useReducedMotion } from '@/foundation/reduced-motion';
import { useTheme } from '@/foundation/theme/theme';
import { loadSkia } from '@/platform/skia';

import { micLevel, orbMood } from '../signals';
import { rgbOf } from './orb-look';
import { createOrbMotion, orbUniforms, stepOrbMotion } from './orb-motion';
import { ORB_SKSL } from './orb-shader';

// This module is loaded only where there is a GPU canvas.
const { Canvas, Fill, Shader, Skia } = loadSkia();

/**
 * Make gives null if the shader doesn't compile, and loadSkiaParts then falls back.
 */
const shader = Skia.RuntimeEffect.Make(ORB_SKSL);

/** Whether the phone's canvas understands the shader. */
export const SKIA_ORB_READY = shader !== null;

interface OrbProps {
  /** In points. */
  size: number;
  running: boolean;
}

const FRAME_MS = 16;
const density = PixelRatio.get();

/** The face of a call: a blob of colour whose shape says who speaks. */
export function SkiaOrb({ size, running }: OrbProps) {
  const { isDark, colors } = useTheme();
  const isReduced = useReducedMotion();
  const theme = isDark ? 'dark' : 'light';
  // A step of zero seconds fills in the colours, so the canvas has a proper first picture even
  // while the orb isn't running.
  const [first] = useState(() => {
    const motion = createOrbMotion();
    const background = rgbOf(colors.background);
    stepOrbMotion(motion, 0, { state: 'asleep', inLevel: 0, theme, background, reduceMotion: isReduced });
    return { motion, uniforms: orbUniforms(motion, size, density) };
  });
  const motion = useSharedValue(first.motion);
  const uniforms = useSharedValue(first.uniforms);
  // The colour is parsed here, on the React side, because rgbOf isn't a worklet and can't be
  // called from step.
  const look = useSharedValue({ theme, background: rgbOf(colors.background) } as const);
  useEffect(() => look.set({ theme, background: rgbOf(colors.background) }), [colors.background, look, theme]);

  const step = ({ timeSincePreviousFrame }: FrameInfo) => {
    'worklet';
    const inputs = { ...look.get(), state: orbMood.get(), inLevel: micLevel.get(), reduceMotion: isReduced };
    // The first frame has no previous one and counts as 16 ms.
    stepOrbMotion(motion.get(), (timeSincePreviousFrame ?? FRAME_MS) / 1000, inputs);
    // The motion changes in place, which no one is told of; setting a new object is what makes the
    // canvas draw again.
    uniforms.set(orbUniforms(motion.get(), size, density));
  };
  // Created stopped and switched by the effect below. While stopped, the motion keeps its state
  // and goes on from there.
  const clock = useFrameCallback(step, false);
  useEffect(() => clock.setActive(running), [clock, running]);

  const box = { width: size, height: size };
  return (
    <View style={[styles.orb, box]}>
      {shader && (
        <Canvas colorSpace="srgb" style={box}>
          <Fill>
            <Shader source={shader} uniforms={uniforms} />
          </Fill>
        </Canvas>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ orb: { pointerEvents: 'none' } });
