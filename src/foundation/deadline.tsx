import { useEffect } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';

import { afterInFront } from './foreground-timer';

/**
 * How long a page may take to answer. It lies beside that page in its `Suspense`, so its time begins once the page's code
 * is there: browsers fetch that first, which may take long on a slow line.
 */
export function Deadline({ ms, onOver }: { ms: number; onOver: () => void }) {
  const over = useSteadyCallback(onOver);
  useEffect(() => afterInFront(ms, over), [ms, over]);
  return null;
}
