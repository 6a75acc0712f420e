import { createContext } from 'react';

/** How what stands in a stack of pages opens and leaves them. */
interface Navigation {
  push: (value: string) => void;
  pop: () => void;
}

export const NavigationContext = createContext<Navigation | null>(null);
