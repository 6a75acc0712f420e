/*
 * Turns the movement of one finger into shared values, in worklets that can run on the UI thread.
 * `begin` picks a mode and stores the starting values, `move` adds each change according to that
 * mode, and `end` returns to idle and settles whatever was moving. They have to be called in that
 * order, as the later steps rely on what `begin` stored.
 */
import { makeMutable, withDecay, withSpring, type SharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { commit } from '@/foundation/haptics';

import { Mode, PAGE_GAP, panBounds, rubberClamp, SETTLE_SPRING, shouldDismiss } from './geometry';
import type { Movable } from './viewer-values';

/** A zoom up to this counts as none. */
export const AT_REST = 1.01;
/** A faster drag turns the page however short it is. In points a second. */
const PAGE_FLICK = 500;

/** What one finger does: turn pages, drag a picture away, or move one that is zoomed. It keeps to what it began as. */
export function createDrag(motion: Movable, pinching: SharedValue<boolean>) {
  const { ready, zoom, panX, panY, rawPanX, rawPanY, dragX, dragY, mode, position, active, fits, screen, settlePage, close } = motion;
  /** Where the pager stood, and how far the finger went since, in points. */
  const pageStart = makeMutable(0);
  const paged = makeMutable(0);
  // Remembers whether the last move was beyond the dismissal distance, so that the haptic marks
  // the crossing and not each move after it.
  const isPast = makeMutable(false);

  function begin(acrossX: number, downY: number) {
    'worklet';
    if (!ready.get() || pinching.get()) {
      // Idle makes `move` and `end` do nothing, so a drag that begins too early or during a pinch
      // stays without effect to its end.
      mode.set(Mode.Idle);
    } else if (zoom.get() > AT_REST) {
      mode.set(Mode.Panning);
      // The raw values follow the finger without limit, while `panX` and `panY` show them damped
      // beyond an edge. Damping the shown value again on each move would compound the resistance.
      rawPanX.set(panX.get());
      rawPanY.set(panY.get());
    } else if (Math.abs(acrossX) > Math.abs(downY)) {
      mode.set(Mode.Paging);
      pageStart.set(position.get());
      paged.set(0);
    } else {
      mode.set(Mode.Dismissing);
      isPast.set(false);
    }
  }

  function move(changeX: number, changeY: number) {
    'worklet';
    if (pinching.get()) return;
    const { width, height } = screen.get();
    const now = mode.get();
    if (now === Mode.Paging) {
      const span = width + PAGE_GAP;
      const last = Math.max(0, fits.get().length - 1);
      paged.set(paged.get() + changeX);
      // Position counts in pages and grows as the finger goes left. In a window 390 wide a span is
      // 414, so 100 points to the right on page 0 gives -100, damped to about -48.2, which is
      // position -0.116.
      position.set(rubberClamp(pageStart.get() * span - paged.get(), 0, last * span, width) / span);
    } else if (now === Mode.Dismissing) {
      dragX.set(dragX.get() + changeX);
      dragY.set(dragY.get() + changeY);
      const wasPast = isPast.get();
      // Speed is passed as 0, so only distance counts until the finger lifts. Going back and
      // crossing again gives another haptic.
      isPast.set(shouldDismiss(dragY.get(), 0));
      if (isPast.get() && !wasPast) scheduleOnRN(commit);
    } else if (now === Mode.Panning) {
      const bounds = panBounds(fits.get()[active.get()], zoom.get(), screen.get());
      rawPanX.set(rawPanX.get() + changeX);
      rawPanY.set(rawPanY.get() + changeY);
      panX.set(rubberClamp(rawPanX.get(), -bounds.x, bounds.x, width));
      panY.set(rubberClamp(rawPanY.get(), -bounds.y, bounds.y, height));
    }
  }

  // Moves one page at most from where the drag began. A flick decides by its direction alone; a
  // slower drag has to cover more than half a page. The result is not limited to existing pages: a
  // fast flick to the right on page 0 gives -1.
  function pageAfter(speed: number): number {
    'worklet';
    const start = Math.round(pageStart.get());
    if (speed < -PAGE_FLICK) return start + 1;
    if (speed > PAGE_FLICK) return start - 1;
    const moved = position.get() - pageStart.get();
    if (moved > 0.5) return start + 1;
    return moved < -0.5 ? start - 1 : start;
  }

  function letGo(pan: SharedValue<number>, bound: number, velocity: number) {
    'worklet';
    const at = pan.get();
    // Beyond the bound the picture springs back to the nearer edge; within it the picture glides
    // on and slows down.
    if (Math.abs(at) > bound) pan.set(withSpring(at > 0 ? bound : -bound, { ...SETTLE_SPRING, velocity }));
    else pan.set(withDecay({ velocity, clamp: [-bound, bound], rubberBandEffect: true }));
  }

  /** Speeds in points a second. */
  function end(speedX: number, speedY: number, isCancelled = false) {
    'worklet';
    const was = mode.get();
    mode.set(Mode.Idle);
    if (was === Mode.Paging) {
      // Speed is converted to pages a second with its sign turned: -828 points a second at a width
      // of 390 becomes 828 / 414 = 2.
      settlePage(pageAfter(speedX), -speedX / (screen.get().width + PAGE_GAP));
    } else if (was === Mode.Dismissing) {
      if (!isCancelled && shouldDismiss(dragY.get(), speedY)) {
        close();
        // Leaving here keeps the springs below from pulling back a picture that is closing.
        return;
      }
      dragX.set(withSpring(0, { ...SETTLE_SPRING, velocity: speedX }));
      dragY.set(withSpring(0, { ...SETTLE_SPRING, velocity: speedY }));
    } else if (was === Mode.Panning) {
      const fit = fits.get()[active.get()];
      if (!fit) return;
      const bounds = panBounds(fit, zoom.get(), screen.get());
      letGo(panX, bounds.x, speedX);
      letGo(panY, bounds.y, speedY);
    }
  }

  return { begin, move, end };
}
