import { useEffect } from 'react';

let fields = 0;

/** For a field whose words are nowhere else and go with it. All others keep theirs in `begun-words.ts`, or save them. */
export function useLooseWords(hasWords: boolean): void {
  useEffect(() => {
    if (!hasWords) return;
    fields += 1;
    return () => void (fields -= 1);
  }, [hasWords]);
}

/** Whether words would be lost if every screen and dialog closed now. */
export const hasLooseWords = (): boolean => fields > 0;
