import { createContext, useContext, useId, useLayoutEffect, type ReactNode } from 'react';

import { createStore, useStore, type Store } from '@/foundation/store';

interface ToolbarEntry {
  id: string;
  placement: 'leading' | 'trailing';
  node: ReactNode;
}

interface PageChromeState {
  title?: string;
  /** In the order in which they came. */
  items: readonly ToolbarEntry[];
}

/** What the content of a page puts into the page's bar. */
export interface PageChrome extends Pick<Store<PageChromeState>, 'get' | 'subscribe'> {
  setTitle(title: string): void;
  setItem(entry: ToolbarEntry): void;
  removeItem(id: string): void;
}

export function createPageChrome(): PageChrome {
  const store = createStore<PageChromeState>({ items: [] });
  return {
    get: store.get,
    subscribe: store.subscribe,
    setTitle: (title) => store.set((state) => (state.title === title ? state : { ...state, title })),
    setItem: (entry) =>
      store.set((state) => {
        const isKnown = state.items.some(({ id }) => id === entry.id);
        const items = isKnown ? state.items.map((item) => (item.id === entry.id ? entry : item)) : [...state.items, entry];
        return { ...state, items };
      }),
    removeItem: (id) =>
      store.set((state) => {
        const items = state.items.filter((item) => item.id !== id);
        return items.length === state.items.length ? state : { ...state, items };
      }),
  };
}

export const PageChromeContext = createContext<PageChrome | null>(null);

export const usePageChromeState = (chrome: PageChrome) => useStore(chrome);

/** The page keeps the last title that it was given. */
export function usePageTitle(title: string | undefined) {
  const chrome = useContext(PageChromeContext);
  useLayoutEffect(() => {
    if (title !== undefined) chrome?.setTitle(title);
  }, [chrome, title]);
}

export function useToolbarItem(placement: ToolbarEntry['placement'], node: ReactNode) {
  const chrome = useContext(PageChromeContext);
  const id = useId();
  // Apart from its removal, or the item would lose its place in the bar each time that it is drawn anew.
  useLayoutEffect(() => chrome?.setItem({ id, placement, node }), [chrome, id, placement, node]);
  useLayoutEffect(() => () => chrome?.removeItem(id), [chrome, id]);
}
