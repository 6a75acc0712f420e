import { createContext, useContext, type ReactNode } from 'react';

import { conditionNames } from '../expressions/evaluate';
import type { UiElement } from '../ui-node';

import { useUiRuntime } from './runtime';

const GuardedContext = createContext(false);

/** The pictures that were asked for before anything was typed. */
export const LoadedAheadContext = createContext<ReadonlySet<string>>(new Set());

/** Whether asking for a picture here would tell its host, without a press, what the person types: that decides if it shows. */
export function useIsGuarded(address: string): boolean {
  const loaded = useContext(LoadedAheadContext);
  return useContext(GuardedContext) && !loaded.has(address);
}

/** Goes around what an element draws, whose condition may read what the person types. */
export function PictureGuard({ node, children }: { node: UiElement; children: ReactNode }) {
  const { typed } = useUiRuntime();
  const isAround = useContext(GuardedContext);
  const isGuarded = isAround || conditionNames(node.attrs.get('if')).some((name) => typed.has(name));
  return <GuardedContext value={isGuarded}>{children}</GuardedContext>;
}
