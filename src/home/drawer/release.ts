import { PAGE, type Page } from '@/app-state/shell-geometry';
import { pullThreshold } from './pull-feedback';

/** Points a second, beyond which a release goes where it is flung. */
const FLICK = 380;
/** A slower drag has to cover this share of the way to change the page. */
const FAR = 0.35;

/** A pull is flung in from here on, in points and in points a second. */
const PULL_FLING_MIN = 24;
const PULL_FLING = 700;

/** Whether a pull turns into a new chat when it is let go. `speed` is the finger's to the left. */
export function turnsIntoChat(pull: number, width: number, speed: number): boolean {
  'worklet';
  return pull > 0 && (pull >= pullThreshold(width) || (pull >= PULL_FLING_MIN && speed > PULL_FLING));
}

/** The page on which the drawer settles. `speed` is the finger's to the right. */
export function pageAfter(start: number, progress: number, speed: number): Page {
  'worklet';
  if (speed > FLICK) return PAGE.threads;
  if (speed < -FLICK) return PAGE.chat;
  const moved = progress - start;
  if (moved < -FAR) return PAGE.threads;
  if (moved > FAR) return PAGE.chat;
  return start >= 0.5 ? PAGE.chat : PAGE.threads;
}
