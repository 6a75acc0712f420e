import type { ReactNode } from 'react';

import { useToolbarItem } from './page-chrome';

/** Holds a page's content and, in a `Toolbar.Content`, the items of its bar. */
export function Toolbar({ children }: { children?: ReactNode }) {
  return children;
}

Toolbar.Content = function ToolbarContent({ children }: { children?: ReactNode }) {
  return children;
};

type Placement = 'automatic' | 'topBarLeading' | 'topBarTrailing' | 'navigation' | 'cancellationAction' | 'confirmationAction';

const LEADING: readonly Placement[] = ['topBarLeading', 'navigation', 'cancellationAction'];

/** Puts its children into the bar of the page, as long as it is drawn. */
export function ToolbarItem({ placement = 'automatic', children }: { placement?: Placement; children?: ReactNode }) {
  useToolbarItem(LEADING.includes(placement) ? 'leading' : 'trailing', children);
  return null;
}
