import { useEffect } from 'react';

import { createStore, useStore } from '@/foundation/store';

/** Somebody writes the instructions of a project, and needs the whole screen for it. */
const isWriting = createStore(false);

export const useWritingInstructions = () => useStore(isWriting);

export function useNoteWritingInstructions(writes: boolean): void {
  useEffect(() => {
    isWriting.set(writes);
    return () => isWriting.set(false);
  }, [writes]);
}
