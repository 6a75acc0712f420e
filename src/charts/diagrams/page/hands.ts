/*
 * Turns touches, drags with a mouse, wheels and pinches on a trackpad into one kind of move: a
 * point that went from one place to another, and a factor of growth. Each handler remembers where
 * it was and reports only the step since then, so the receiver must apply every move to its
 * present view. One abort signal ends all the listening.
 */
import { followMacPinch } from '@/platform/mac-pinch';

interface Point {
  x: number;
  y: number;
}

interface HandsOptions {
  isZoomed: () => boolean;
  fullScreen: boolean;
  /** What lay at `from` now lies at `to`, so much larger. */
  onMove: (move: { from: Point; to: Point; factor: number }) => void;
}

/** Of the wheel's way in points. */
const WHEEL = 0.0025;

/**
 * Two fingers zoom, and one moves what is zoomed in. All else is left to the page around: a finger on a drawing at rest
 * scrolls the thread.
 */
export function followHands(host: HTMLElement, { isZoomed, fullScreen, onMove }: HandsOptions): () => void {
  let last: { middle: Point; spread: number; count: number } | null = null;

  const inHost = (x: number, y: number): Point => {
    const { left, top } = host.getBoundingClientRect();
    return { x: x - left, y: y - top };
  };

  const readTouches = ({ targetTouches }: TouchEvent) => {
    // Fingers beyond the second are ignored.
    const [a, b] = targetTouches;
    if (!a) return null;
    const first = inHost(a.clientX, a.clientY);
    if (!b) return { middle: first, spread: 0, count: 1 };
    const second = inHost(b.clientX, b.clientY);
    const middle = { x: (first.x + second.x) / 2, y: (first.y + second.y) / 2 };
    return { middle, spread: Math.hypot(first.x - second.x, first.y - second.y), count: 2 };
  };

  const onTouch = (event: TouchEvent) => {
    const now = readTouches(event);
    const before = last;
    last = now;
    // A step needs two readings with equally many fingers. When a second one comes down, the
    // reading is only a new start; otherwise the middle would leap, say from 100 to 200 with the
    // other finger at 300.
    if (event.type !== 'touchmove' || !now || now.count !== before?.count) return;
    // Leaving before preventDefault is what lets the page scroll.
    if (now.count === 1 && !isZoomed()) return;
    event.preventDefault();
    // Fingers that go from 100 to 150 points apart give 1.5. A single finger has a spread of 0,
    // which must not be divided by.
    onMove({ from: before.middle, to: now.middle, factor: before.spread > 0 ? now.spread / before.spread : 1 });
  };

  let held: Point | null = null;
  const onPointerDown = (event: PointerEvent) => {
    if (event.pointerType !== 'mouse' || event.button !== 0 || !isZoomed()) return;
    held = inHost(event.clientX, event.clientY);
    // Moves and the release still come to the host when the mouse has left it, so a drag can't get
    // stuck.
    host.setPointerCapture(event.pointerId);
  };
  const onPointerMove = (event: PointerEvent) => {
    if (!held) return;
    const to = inHost(event.clientX, event.clientY);
    onMove({ from: held, to, factor: 1 });
    held = to;
  };
  const onPointerEnd = () => {
    held = null;
  };

  // In most browsers, a pinch on a trackpad comes as a wheel with the control key.
  const onWheel = (event: WheelEvent) => {
    if (!fullScreen && !event.ctrlKey) return;
    event.preventDefault();
    const at = inHost(event.clientX, event.clientY);
    // Being exponential, the same way back undoes a zoom exactly. A deltaY of -100 enlarges about
    // 1.28 times, and about 2.72 times with the control key.
    onMove({ from: at, to: at, factor: Math.exp(-event.deltaY * WHEEL * (event.ctrlKey ? 4 : 1)) });
  };

  let spread = 1;
  // The scale counts from the start of the pinch, while onMove wants steps: from 1, scales of 1.2
  // and 1.5 give factors of 1.2 and 1.25.
  const onPinch = (scale: number, x: number, y: number) => {
    onMove({ from: { x, y }, to: { x, y }, factor: scale / spread });
    spread = scale;
  };

  const ending = new AbortController();
  const { signal } = ending;
  for (const type of ['touchstart', 'touchmove', 'touchend', 'touchcancel'] as const) {
    // In a passive listener preventDefault would do nothing, and browsers may take touch and wheel
    // listeners for passive unless told.
    host.addEventListener(type, onTouch, { signal, passive: false });
  }
  host.addEventListener('pointerdown', onPointerDown, { signal });
  host.addEventListener('pointermove', onPointerMove, { signal });
  host.addEventListener('pointerup', onPointerEnd, { signal });
  host.addEventListener('pointercancel', onPointerEnd, { signal });
  host.addEventListener('wheel', onWheel, { signal, passive: false });
  followMacPinch(host, { begin: (scale) => (spread = scale), move: onPinch, end() {} }, signal);
  return () => ending.abort();
}
