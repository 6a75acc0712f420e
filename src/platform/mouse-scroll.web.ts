import { useEffect } from 'react';

import type { useMouseScroll as phone } from './mouse-scroll';
import { ignoreRelease } from './taps.web';

/** In points: a shorter way is a press. */
const SLOP = 5;
/** In milliseconds: a view that is let go while it moves goes on for as long as this at the same speed. */
const THROW = 300;
/** In milliseconds: a mouse that rested for so long before it let go throws nothing. */
const STILL = 60;
/** In milliseconds. */
const GLIDE = 400;
/** In points. */
const BAR = 10;
const SHORTEST_THUMB = 32;

export const useMouseScroll = ((scroller) => {
  useEffect(() => {
    const view = scroller.current?.getScrollableNode() as HTMLElement | undefined;
    return view && scrollsByMouse(view);
  }, [scroller]);
}) satisfies typeof phone;

const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(most, value));

const roomIn = (view: HTMLElement) => view.scrollWidth - view.clientWidth;

/** Where the item begins that is nearest to a place. */
function nearestStop(view: HTMLElement, wanted: number): number {
  const stops = [...(view.firstElementChild?.children ?? [])].map((item) => (item as HTMLElement).offsetLeft);
  return stops.reduce((best, stop) => (Math.abs(stop - wanted) < Math.abs(best - wanted) ? stop : best), 0);
}

/** Words can be selected, and some controls are dragged themselves. The words of a button are part of it. */
function keepsDrag(target: Element, view: HTMLElement): boolean {
  if (target.closest('input, textarea, [contenteditable], [role="slider"]')) return true;
  const control = target.closest('button, [tabindex]');
  if (control && control !== view && view.contains(control)) return false;
  return [...target.childNodes].some((node) => node instanceof Text && node.data.trim() !== '');
}

/** Tells each way of the mouse until it is let go, and keeps it from selecting or dragging anything else. */
function followMouse(onMove: (event: MouseEvent) => void, onEnd: () => void): void {
  const refuse = (event: Event) => event.preventDefault();
  const listeners = {
    mousemove(event: MouseEvent) {
      if (event.buttons === 0) release();
      else onMove(event);
    },
    mouseup: () => release(),
    selectstart: refuse,
    dragstart: refuse,
  };
  const all = Object.entries(listeners) as [string, (event: Event) => void][];
  const release = () => {
    for (const [name, listener] of all) removeEventListener(name, listener, true);
    onEnd();
  };
  for (const [name, listener] of all) addEventListener(name, listener, true);
}

function scrollsByMouse(view: HTMLElement): () => void {
  let bar: ReturnType<typeof showBar> | undefined;
  let isHeld = false;
  let glide = 0;
  const { scrollSnapType } = view.style;
  const snaps = scrollSnapType !== '' || getComputedStyle(view).scrollSnapType !== 'none';

  /** Browsers bring a view that snaps to a stop at once, wherever they are told to move it. */
  const letGo = () => {
    glide = 0;
    const at = view.scrollLeft;
    view.style.scrollSnapType = scrollSnapType;
    view.scrollLeft = at;
  };
  const glideTo = (wanted: number) => {
    const from = view.scrollLeft;
    const to = clamp(snaps ? nearestStop(view, wanted) : wanted, 0, roomIn(view));
    const begin = performance.now();
    const step = (now: number) => {
      const left = 1 - clamp((now - begin) / GLIDE, 0, 1);
      view.scrollLeft = to + (from - to) * left ** 3;
      if (left > 0) glide = requestAnimationFrame(step);
      else letGo();
    };
    step(begin);
  };
  const take = () => {
    cancelAnimationFrame(glide);
    glide = 0;
    view.style.scrollSnapType = 'none';
  };

  const stopGlide = () => {
    if (glide === 0) return;
    cancelAnimationFrame(glide);
    letGo();
  };

  const hold = (move: (event: MouseEvent) => void, onEnd?: () => void) => {
    isHeld = true;
    followMouse(move, () => {
      isHeld = false;
      if (onEnd) onEnd();
      else glideTo(view.scrollLeft);
      if (!view.matches(':hover')) hide();
    });
  };

  const press = (event: MouseEvent) => {
    if (event.button !== 0 || event.defaultPrevented || roomIn(view) <= 1 || keepsDrag(event.target as Element, view))
      return;
    const { clientX } = event;
    let start = 0;
    let isDragged = false;
    let last = event;
    let speed = 0;
    hold(
      (now) => {
        if (!isDragged) {
          if (Math.abs(now.clientX - clientX) < SLOP) return;
          isDragged = true;
          ignoreRelease();
          take();
          start = view.scrollLeft;
        }
        // Browsers tell the last place once more as the mouse is let go.
        if (now.clientX === last.clientX) return;
        speed = (now.clientX - last.clientX) / Math.max(now.timeStamp - last.timeStamp, 1);
        last = now;
        view.scrollLeft = start + clientX - now.clientX;
      },
      () => {
        if (!isDragged) return;
        const isThrown = performance.now() - last.timeStamp < STILL;
        glideTo(view.scrollLeft - (isThrown ? speed * THROW : 0));
      },
    );
  };

  const pressBar = (event: MouseEvent) => {
    if (event.button !== 0 || !bar) return;
    event.preventDefault();
    const perPoint = view.scrollWidth / view.clientWidth;
    const start = view.scrollLeft;
    take();
    hold((now) => {
      view.scrollLeft = start + (now.clientX - event.clientX) * perPoint;
    });
  };

  const hide = () => {
    if (isHeld) return;
    bar?.remove();
    bar = undefined;
  };
  const come = ({ pointerType }: PointerEvent) => {
    if (pointerType !== 'mouse' || bar || roomIn(view) <= 1) return;
    bar = showBar(view, pressBar, hide);
  };
  const leave = ({ relatedTarget }: PointerEvent) => {
    if (!bar?.has(relatedTarget)) hide();
  };
  const follow = () => bar?.place();

  const listeners = { mousedown: press, pointerenter: come, pointerleave: leave, scroll: follow, wheel: stopGlide };
  const all = Object.entries(listeners) as [string, (event: Event) => void][];
  for (const [name, listener] of all) view.addEventListener(name, listener, { passive: name === 'wheel' });
  return () => {
    isHeld = false;
    cancelAnimationFrame(glide);
    hide();
    for (const [name, listener] of all) view.removeEventListener(name, listener);
  };
}

/** The browser's own bar would take room from the view, and move what is under it. */
function showBar(view: HTMLElement, onPress: (event: MouseEvent) => void, onLeave: () => void) {
  const bar = document.createElement('div');
  const thumb = document.createElement('div');
  bar.ariaHidden = 'true';
  bar.dataset.scrollBar = '';
  const { offsetLeft, offsetTop, offsetHeight, clientWidth, offsetParent } = view;
  // From below, so that it stays at the end of a table that is still being written.
  const below = (offsetParent?.clientHeight ?? 0) - offsetTop - offsetHeight;
  const width = Math.max(SHORTEST_THUMB, (clientWidth * clientWidth) / view.scrollWidth);
  bar.style.cssText = `position: absolute; z-index: 1; left: ${offsetLeft}px; bottom: ${below}px; width: ${clientWidth}px; height: ${BAR}px;`;
  thumb.style.cssText = `width: ${width}px; height: 100%; box-sizing: border-box; border: solid transparent; border-width: 3px 4px; border-radius: 5px; background: GrayText content-box; opacity: 0.7;`;
  bar.append(thumb);
  const place = () => {
    thumb.style.transform = `translateX(${(view.scrollLeft / roomIn(view)) * (clientWidth - width)}px)`;
  };
  place();
  thumb.addEventListener('mousedown', onPress);
  bar.addEventListener('pointerleave', ({ relatedTarget }) => {
    if (!view.contains(relatedTarget as Node | null)) onLeave();
  });
  view.parentElement?.append(bar);
  return {
    place,
    has: (target: EventTarget | null) => bar.contains(target as Node | null),
    remove: () => bar.remove(),
  };
}
