import { createContext } from 'react';

/** Whether the thread around is locked, also while it is open. */
export const LockedThreadContext = createContext(false);
