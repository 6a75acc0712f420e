import type { HomeMark } from '@/app-state/launch';
import { SPLASH_MARK } from '@/app-state/splash-look';
import { MARK_RATIO } from '@/controls/korvu-mark';

/**
 * The box of the mark on its way from the middle of the window, where the splash draws it square, to the home page's
 * mark. Without a target it stays in the middle.
 */
export function flyingMark(window: { width: number; height: number }, target: HomeMark | null, progress: number) {
  'worklet';
  const between = (from: number, to: number) => from + (to - from) * progress;
  const middle = { x: window.width / 2, y: window.height / 2 };
  const width = between(SPLASH_MARK, target ? target.size : SPLASH_MARK);
  const height = between(SPLASH_MARK, target ? target.size * MARK_RATIO : SPLASH_MARK);
  return {
    width,
    height,
    left: between(middle.x, target ? target.x : middle.x) - width / 2,
    top: between(middle.y, target ? target.y : middle.y) - height / 2,
  };
}
