import type { ReactNode } from 'react';

import { useLateWords } from '@/foundation/backend/use-late-words';

import { LoadingSection } from './loading-section';

interface Props {
  /** Whether all that may stand above is known. */
  loaded: boolean;
  children: ReactNode;
}

/** What lies below something that is on its way comes with it, so that no row moves away from under a finger. */
export function ComesAfter({ loaded, children }: Props) {
  const isLate = useLateWords(!loaded) !== null;
  return loaded || isLate ? children : <LoadingSection />;
}
