/** In points. A shorter way of a finger has no direction yet. */
const SLOP = 10;

const isScroller = (view: Element, { overflowX, overflowY }: CSSStyleDeclaration) =>
  /auto|scroll/.test(overflowX + overflowY) && (view.scrollWidth > view.clientWidth || view.scrollHeight > view.clientHeight);

/** Whether the browser may scroll with a finger on this place. What a view says about touches ends at each scroller in it. */
function mayScroll(place: EventTarget | null, isSideways: boolean): boolean {
  for (let at = place instanceof Element ? place : null; at; at = at.parentElement) {
    const style = getComputedStyle(at);
    if (style.touchAction === 'none' || style.touchAction === (isSideways ? 'pan-y' : 'pan-x')) return false;
    if (isScroller(at, style)) return true;
  }
  return true;
}

/**
 * A swipe that Chrome may not scroll with still glides on for it, unseen, and the next tap only stops that: for more than
 * a second after the thread list was flung in, no thread could be opened.
 */
export const endSwipesWithFinger = () => {
  let start: Touch | undefined;
  let isTaken = false;
  const begin = ({ touches }: TouchEvent) => {
    start = touches.length === 1 ? touches[0] : undefined;
    isTaken = false;
  };
  const move = (event: TouchEvent) => {
    const [touch] = event.touches;
    if (start && touch) {
      const across = Math.abs(touch.clientX - start.clientX);
      const down = Math.abs(touch.clientY - start.clientY);
      if (Math.max(across, down) < SLOP) return;
      // The first stretch decides for the rest.
      start = undefined;
      isTaken = !mayScroll(event.target, across > down);
    }
    if (isTaken && event.cancelable) event.preventDefault();
  };
  addEventListener('touchstart', begin, { capture: true, passive: true });
  addEventListener('touchmove', move, { capture: true, passive: false });
};
