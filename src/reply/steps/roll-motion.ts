/*
 * The CSS animations by which the pieces of a rolling text come in from below and leave upwards.
 */
import { css, cubicBezier } from 'react-native-reanimated';

/** How far words move up as they come and go. */
const RISE = 6;
export const LEAVE_MS = 240;

/**
 * Filling both ways applies the first frame during the delay too; otherwise a piece would be
 * visible before its turn.
 */
export const ROLL_IN = {
  animationName: css.keyframes({ from: { opacity: 0, transform: [{ translateY: RISE }] } }),
  animationDuration: 360,
  animationTimingFunction: cubicBezier(0.22, 1, 0.36, 1),
  animationFillMode: 'both',
} as const;

export const ROLL_OUT = {
  animationName: css.keyframes({ to: { opacity: 0, transform: [{ translateY: -RISE }] } }),
  animationDuration: LEAVE_MS,
  animationTimingFunction: cubicBezier(0, 0, 0.58, 1),
  animationFillMode: 'both',
} as const;
