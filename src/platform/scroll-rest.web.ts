import { useEffect } from 'react';

import type * as phone from './scroll-rest';

const NONE = {};

export const useScrollRest = ((scroller, onRest) => {
  useEffect(() => {
    const element = scroller.current?.getScrollableNode() as HTMLElement | undefined;
    const tell = () => onRest(element?.scrollLeft ?? 0);
    element?.addEventListener('scrollend', tell);
    return () => element?.removeEventListener('scrollend', tell);
  }, [onRest, scroller]);
  return NONE;
}) satisfies typeof phone.useScrollRest;
