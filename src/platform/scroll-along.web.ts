import { useLayoutEffect, useRef } from 'react';

import type * as phone from './scroll-along';

export const useScrollAlong = ((scroller, origin) => {
  const former = useRef(origin);
  useLayoutEffect(() => {
    const element = scroller.current as unknown as HTMLElement | null;
    if (element && origin !== former.current) element.scrollTop += origin - former.current;
    former.current = origin;
  }, [scroller, origin]);
}) satisfies typeof phone.useScrollAlong;
