import { useEffect } from 'react';

import type { useWheelSwipe as phone, WheelSwipe } from './wheel-swipe';

/** In points: a swipe begins after so much. */
const SLOP = 14;
/** In milliseconds: the fingers are gone, or as good as gone, when nothing has come for so long. */
const QUIET = 90;
/** In points a second: a faster swipe glides on after the fingers have left, which shows as it slows down. */
const GLIDE = 1000;

export const useWheelSwipe = ((view, { onStart, onMove, onEnd }) => {
  useEffect(() => {
    const element = view.current as unknown as HTMLElement | null;
    return element ? followWheel(element, { onStart, onMove, onEnd }) : undefined;
  }, [view, onStart, onMove, onEnd]);
}) satisfies typeof phone;

function followWheel(view: HTMLElement, { onStart, onMove, onEnd }: WheelSwipe): () => void {
  /** Whose the fingers are: not decided, ours, the page's, or nobody's any more until they rest. */
  let course: 'open' | 'swipe' | 'scroll' | 'over' = 'open';
  let across = 0;
  let down = 0;
  let speed = 0;
  let topSpeed = 0;
  let last = 0;
  let quiet: ReturnType<typeof setTimeout> | undefined;

  const end = () => {
    if (course === 'swipe') onEnd(speed);
    course = 'over';
  };
  const rest = () => {
    end();
    course = 'open';
    across = down = speed = topSpeed = 0;
  };

  const turn = (event: WheelEvent) => {
    // A pinch comes as a turn with the control key.
    if (event.ctrlKey) return;
    clearTimeout(quiet);
    quiet = setTimeout(rest, QUIET);
    across -= event.deltaX;
    down += event.deltaY;

    if (course === 'open') {
      // A browser scrolls smoothly only when the first turn is left to it.
      if (Math.abs(down) >= Math.abs(across)) course = 'scroll';
      else if (Math.abs(across) > SLOP) course = scrollsSideways(event.target, view) ? 'scroll' : 'swipe';
      if (course === 'swipe') {
        const way = across > 0 ? 1 : -1;
        across = 0;
        onStart(event.clientX, way);
      }
    } else if (course === 'swipe') {
      const stretch = Math.max(event.timeStamp - last, 1);
      speed = (speed + (-event.deltaX / stretch) * 1000) / 2;
      topSpeed = Math.max(topSpeed, Math.abs(speed));
      onMove(across);
      if (topSpeed > GLIDE && Math.abs(speed) < topSpeed / 2) end();
    }
    last = event.timeStamp;
    // Else the browser would take it for a way back to the last page.
    if (course !== 'scroll') event.preventDefault();
  };

  view.addEventListener('wheel', turn, { passive: false });
  return () => {
    clearTimeout(quiet);
    view.removeEventListener('wheel', turn);
  };
}

/** Wide code and tables scroll under the fingers. */
function scrollsSideways(target: EventTarget | null, view: HTMLElement): boolean {
  for (let at = target as HTMLElement | null; at && at !== view; at = at.parentElement) {
    if (at.scrollWidth > at.clientWidth && /auto|scroll/.test(getComputedStyle(at).overflowX)) return true;
  }
  return false;
}
