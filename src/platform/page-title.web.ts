import { useEffect } from 'react';

import type * as phone from './page-title';

const APP = document.title;

export const usePageTitle = ((title) => {
  useEffect(() => {
    if (!title) return;
    document.title = `${title} · ${APP}`;
    return () => void (document.title = APP);
  }, [title]);
}) satisfies typeof phone.usePageTitle;
