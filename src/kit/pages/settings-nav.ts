import { createContext, useContext } from 'react';

/** How the pages of a sheet open and leave one another. */
export interface SettingsNav {
  /** The pages over the root page, the topmost last. */
  path: readonly string[];
  push: (route: string) => void;
  pop: () => void;
  replaceTop: (route: string) => void;
  /** Closes the whole sheet. */
  close: () => void;
}

const SettingsNavContext = createContext<SettingsNav | null>(null);

export const SettingsNavProvider = SettingsNavContext;

/** The sheet around, or null where there is none. */
export const useNearestNav = () => useContext(SettingsNavContext);

export function useSettingsNav(): SettingsNav {
  const nav = useNearestNav();
  if (!nav) throw new Error('useSettingsNav() has to be inside the settings sheet.');
  return nav;
}
