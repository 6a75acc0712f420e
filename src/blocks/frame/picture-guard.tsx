import { createContext, useContext, type ReactNode } from 'react';

import { conditionNames } from '../expressions/evaluate';
import type { UiElement } from '../ui-node';

import { useUiRuntime } from './runtime';

const GuardedContext = createContext(false);

/** Whether what the person types decides if this is shown. A picture here would tell its host about it without a press. */
export const useIsGuarded = () => useContext(GuardedContext);

/** Goes around what an element draws, whose condition may read what the person types. */
export function PictureGuard({ node, children }: { node: UiElement; children: ReactNode }) {
  const { typed } = useUiRuntime();
  const isAround = useIsGuarded();
  const isGuarded = isAround || conditionNames(node.attrs.get('if')).some((name) => typed.has(name));
  return <GuardedContext value={isGuarded}>{children}</GuardedContext>;
}
