import type * as phone from './drawn-top';

/** Asked outright, the browser would tell of a moment that nobody sees: what has just changed is scrolled back to its place. */
export const tellDrawnTop = ((view, tell) => {
  const observer = new IntersectionObserver(([entry]) => {
    observer.disconnect();
    tell(entry!.boundingClientRect.y);
  });
  observer.observe(view as unknown as Element);
}) satisfies typeof phone.tellDrawnTop;
