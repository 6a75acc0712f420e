import { useEffect, useRef } from 'react';

import { usePageHeard } from '@/foundation/visibility';
import { sayAloud, type Tone } from '@/platform/read-out';

/** A sentence may give way to a better one at once, and iPhones drop what comes together with a press. */
const SETTLED_MS = 300;

/**
 * Has a screen reader say a text that has come or changed, once the person is on its page. On phones roles and live regions
 * announce nothing, and in browsers nothing that lies below a menu, so lint refuses them.
 */
export function useAnnounced(text: string | null | undefined, tone?: Tone) {
  const isHeard = usePageHeard();
  const said = useRef<string>(undefined);
  useEffect(() => {
    if (!isHeard) return;
    if (!text) return void (said.current = undefined);
    if (text === said.current) return;
    const timer = setTimeout(() => {
      said.current = text;
      sayAloud(text, tone);
    }, SETTLED_MS);
    return () => clearTimeout(timer);
  }, [isHeard, text, tone]);
}
