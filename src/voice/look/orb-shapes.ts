/*
 * Works out the goals that the orb's springs chase, from the mood, a clock in seconds and the
 * smoothed microphone level.
 */
import type { OrbMood } from '@/app-state/voice-call';

const BAR_X = [-0.48, -0.16, 0.16, 0.48];
const BAR_WEIGHTS = [0.75, 1, 0.9, 0.7];
const DOT_X = [-0.36, 0, 0.36, 0];
const DOT_PHASE = [0, 1, 2, 1];

/**
 * The same number gives the same result, so the bars waver without any stored state.
 */
function chance(n: number): number {
  'worklet';
  const value = Math.sin(127.1 * n + 311.7) * 43758.5453;
  return value - Math.floor(value);
}

function noise(x: number): number {
  'worklet';
  const i = Math.floor(x);
  const f = x - i;
  // Flat at both ends, so the curve has no kink where one whole number gives way to the next.
  const u = f ** 3 * (f * (6 * f - 15) + 10);
  return chance(i) * (1 - u) + chance(i + 1) * u;
}

/** Where the four shapes of the orb want to be, each as its centre and half its size, in a square from -1 to 1. */
export function orbShapes(mood: OrbMood, clock: number, level: number): number[] {
  'worklet';
  const shapes: number[] = [];
  for (let i = 0; i < 4; i += 1) {
    if (mood === 'listening') {
      const lift = level * BAR_WEIGHTS[i]! * (0.55 + 0.45 * noise(3.2 * clock + 7.3 * i));
      // In silence a bar is 0.115 high from its middle; with a full lift of 1 it is 0.475.
      shapes.push(BAR_X[i]!, 0, 0.1, 0.115 + 0.36 * lift);
    } else if (mood === 'thinking') {
      const hop = Math.max(0, Math.sin(2 * Math.PI * 1.05 * clock - 1.05 * DOT_PHASE[i]!));
      // Three dots need a fourth shape, which hides inside the middle one: same x, same phase,
      // much smaller.
      const half = i === 3 ? 0.01 : 0.12;
      shapes.push(DOT_X[i]!, 0.085 * hop - 0.02, half, half);
    } else if (mood === 'asleep') {
      shapes.push(0, -0.02, 0.4, 0.065);
    } else {
      const half = mood === 'speaking' ? 0.44 : 0.46 * (1 + 0.014 * Math.sin(1.3 * clock));
      shapes.push(0, 0, half, half);
    }
  }
  return shapes;
}
