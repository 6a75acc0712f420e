import { useEffect } from 'react';

import type * as phone from './scroll-rest';

const NONE = {};

/** Older Safaris don't tell that a scroller has come to rest. There it has when it hasn't moved for so long. */
const STILL_MS = 120;

export const useScrollRest = ((scroller, onRest) => {
  useEffect(() => {
    const element = scroller.current?.getScrollableNode() as HTMLElement | undefined;
    const tell = () => onRest(element?.scrollLeft ?? 0);
    let timer: ReturnType<typeof setTimeout> | undefined;
    const tellSoon = () => {
      clearTimeout(timer);
      timer = setTimeout(tell, STILL_MS);
    };
    const [event, heard] = 'onscrollend' in window ? (['scrollend', tell] as const) : (['scroll', tellSoon] as const);
    element?.addEventListener(event, heard);
    return () => {
      clearTimeout(timer);
      element?.removeEventListener(event, heard);
    };
  }, [onRest, scroller]);
  return NONE;
}) satisfies typeof phone.useScrollRest;
