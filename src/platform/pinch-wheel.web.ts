import { useEffect } from 'react';

import { followMacPinch } from './mac-pinch';
import type { usePinchWheel as phone } from './pinch-wheel';

/** In milliseconds: the fingers are gone when nothing has come for so long. */
const QUIET = 120;
/** How much one turn changes the scale. A mouse's wheel tells hundreds of points at once, fingers a few. */
const SPEED = 0.01;
const MOST_TURN = 20;

/** Most browsers tell a pinch as turns of the wheel with the control key, and would zoom the page. */
export const usePinchWheel = ((view, { begin, move, end }) => {
  useEffect(() => {
    const element = view.current as unknown as HTMLElement | null;
    if (!element) return;
    let scale = 1;
    let place = { x: 0, y: 0 };
    let quiet: ReturnType<typeof setTimeout> | undefined;
    const rest = () => {
      quiet = undefined;
      end();
    };
    const turn = (event: WheelEvent) => {
      if (!event.ctrlKey) return;
      event.preventDefault();
      if (quiet === undefined) {
        scale = 1;
        place = element.getBoundingClientRect();
        begin(scale, event.clientX - place.x, event.clientY - place.y);
      }
      clearTimeout(quiet);
      quiet = setTimeout(rest, QUIET);
      scale *= Math.exp(-Math.max(-MOST_TURN, Math.min(MOST_TURN, event.deltaY)) * SPEED);
      move(scale, event.clientX - place.x, event.clientY - place.y);
    };
    const ending = new AbortController();
    const { signal } = ending;
    element.addEventListener('wheel', turn, { signal, passive: false });
    followMacPinch(element, { begin, move, end }, signal);
    return () => {
      clearTimeout(quiet);
      ending.abort();
    };
  }, [view, begin, move, end]);
}) satisfies typeof phone;
