/*
 * Turns the scale and middle point of two fingers into zoom and pan, written straight to shared
 * values by worklets. The beginning takes a snapshot, and each move works out zoom and pan afresh
 * from it, so rounding never builds up between frames. The end either closes the viewer or springs
 * back to an allowed zoom and pan. `pinching` links the three: a move or end without an accepted
 * beginning does nothing.
 */
import { makeMutable, withSpring, type SharedValue } from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';

import { AT_REST } from './drag';
import { MAX_ZOOM, Mode, panBounds, rubber, SETTLE_SPRING } from './geometry';
import type { Movable } from './viewer-values';

/** A pinch that began unzoomed and ends below this zoom closes the viewer. */
const PINCH_CLOSE = 0.78;

/** Two fingers zoom. What was under them stays there. */
export function createPinch(motion: Movable, pinching: SharedValue<boolean>) {
  const { ready, zoom, panX, panY, rawPanX, rawPanY, mode, active, fits, screen, close } = motion;
  /** Places of the fingers' middle are told from the window's. */
  const start = makeMutable({ zoom: 1, scale: 1, panX: 0, panY: 0, focalX: 0, focalY: 0 });
  const focal = makeMutable({ x: 0, y: 0 });

  function fromMiddle(x: number, y: number) {
    'worklet';
    const { width, height } = screen.get();
    return { x: x - width / 2, y: y - height / 2 };
  }

  function begin(scale: number, x: number, y: number) {
    'worklet';
    const now = mode.get();
    if (!ready.get() || now === Mode.Paging || now === Mode.Dismissing) return;
    pinching.set(true);
    const at = fromMiddle(x, y);
    focal.set(at);
    // `move` divides by this scale, so a scale of zero or less is taken as 1.
    start.set({ zoom: zoom.get(), scale: scale > 0 ? scale : 1, panX: panX.get(), panY: panY.get(), focalX: at.x, focalY: at.y });
  }

  function move(scale: number, x: number, y: number) {
    'worklet';
    // A closing that has begun moves the picture by itself.
    if (!pinching.get() || !ready.get()) return;
    const from = start.get();
    const wanted = (from.zoom * scale) / from.scale;
    let next = wanted;
    if (wanted < 1) next = 1 - rubber(1 - wanted, 1);
    else if (wanted > MAX_ZOOM) next = MAX_ZOOM + rubber(wanted - MAX_ZOOM, MAX_ZOOM);
    const at = fromMiddle(x, y);
    focal.set(at);
    zoom.set(next);
    // Keeps the picture point that began under the fingers there. From zoom 1, pan 0 and focal
    // 100, zooming to 2 with still fingers gives 100 - 2 * 100 / 1 = -100, and the point lands at
    // 2 * 100 - 100 = 100.
    panX.set(at.x - (next * (from.focalX - from.panX)) / from.zoom);
    panY.set(at.y - (next * (from.focalY - from.panY)) / from.zoom);
  }

  function end() {
    'worklet';
    if (!pinching.get()) return;
    // Cleared before `ready` is looked at, so a closing that came in between can't leave the flag
    // set.
    pinching.set(false);
    if (!ready.get()) return;
    const now = zoom.get();
    if (start.get().zoom <= AT_REST && now < PINCH_CLOSE) {
      close();
      return;
    }
    const target = clamp(now, 1, MAX_ZOOM);
    const bounds = panBounds(fits.get()[active.get()], target, screen.get());
    const { x, y } = focal.get();
    const scaled = target / now;
    const toX = target <= 1 ? 0 : clamp(x - (x - panX.get()) * scaled, -bounds.x, bounds.x);
    const toY = target <= 1 ? 0 : clamp(y - (y - panY.get()) * scaled, -bounds.y, bounds.y);
    zoom.set(withSpring(target, SETTLE_SPRING));
    panX.set(withSpring(toX, SETTLE_SPRING));
    panY.set(withSpring(toY, SETTLE_SPRING));
    // The raw pans take the goal at once, while the visible pans are still springing towards it.
    rawPanX.set(toX);
    rawPanY.set(toY);
  }

  return { begin, move, end };
}
