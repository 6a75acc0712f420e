/** Places in the view, in points; `scale` is told from the beginning of the pinch. */
export interface TrackpadPinch {
  begin: (scale: number, x: number, y: number) => void;
  move: (scale: number, x: number, y: number) => void;
  end: () => void;
}

type GestureEvent = UIEvent & { scale: number; clientX: number; clientY: number };

/**
 * Safari on a Mac tells a trackpad's pinch by events of its own, and would zoom the page; other browsers turn the wheel
 * with the control key. On phones and tablets the same events go along with touches, which are heard already.
 */
export function followMacPinch(view: HTMLElement, { begin, move, end }: TrackpadPinch, signal: AbortSignal) {
  if (navigator.maxTouchPoints > 0) return;
  const hear = (type: string, tell: (scale: number, x: number, y: number) => void) =>
    view.addEventListener(
      type,
      (event) => {
        event.preventDefault();
        const { scale, clientX, clientY } = event as GestureEvent;
        const { left, top } = view.getBoundingClientRect();
        tell(scale, clientX - left, clientY - top);
      },
      { signal, passive: false },
    );
  hear('gesturestart', begin);
  hear('gesturechange', move);
  hear('gestureend', end);
}
