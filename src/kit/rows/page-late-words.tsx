import { createContext, useContext, useId, useLayoutEffect, useState, type ReactNode } from 'react';

import { useLateWords } from '@/foundation/backend/use-late-words';
import { createStore, useStorePart, type Store } from '@/foundation/store';

const NOBODY: readonly string[] = [];

/** Who on a page would say that the connection is missing. */
const Speakers = createContext<Store<readonly string[]> | null>(null);

export function PageLateWords({ children }: { children?: ReactNode }) {
  const [speakers] = useState(() => createStore(NOBODY));
  return <Speakers value={speakers}>{children}</Speakers>;
}

/** `useLateWords` for one of the things that a page waits for: the first of them says it for all. */
export function usePageLateWords(isWaiting = true): string | null {
  const late = useLateWords(isWaiting);
  const [alone] = useState(() => createStore(NOBODY));
  const speakers = useContext(Speakers) ?? alone;
  const id = useId();
  const isLate = late !== null;
  useLayoutEffect(() => {
    if (!isLate) return;
    speakers.set((all) => [...all, id]);
    return () => speakers.set((all) => all.filter((each) => each !== id));
  }, [isLate, speakers, id]);
  const isFirst = useStorePart(speakers, ([first]) => first === id);
  return isFirst ? late : null;
}
