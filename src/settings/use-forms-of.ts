import { useEffect } from 'react';

import { endFormsOfGone } from '@/kit/rows/begun-text';

/**
 * Ends what was begun in the forms of things that are gone, or hands it on and tells why. Without `items` nobody knows yet which
 * those are.
 */
export function useFormsOf(kind: string, items: readonly { id: string }[] | undefined, why?: string): void {
  useEffect(() => {
    if (items) endFormsOfGone(kind, (id) => items.some((item) => item.id === id), why);
  }, [kind, items, why]);
}
