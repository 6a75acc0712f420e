import { useState } from 'react';

import { useReducedMotion } from '@/foundation/reduced-motion';

export interface OpenPage {
  id: number;
  /** Its value, and its place in the stack. */
  key: string;
  enters: boolean;
  /** It is off the path, and slides out. */
  isLeaving: boolean;
}

/** The pages to draw once the path leads to those of the keys. A page that is opened again while it leaves is a new one. */
export function followPath(drawn: readonly OpenPage[], keys: readonly string[]): readonly OpenPage[] {
  const open = drawn.filter(({ isLeaving }) => !isLeaving);
  if (open.length === keys.length && open.every(({ key }, index) => key === keys[index])) return drawn;
  let id = Math.max(-1, ...drawn.map((page) => page.id));
  return [
    ...keys.map((key) => open.find((page) => page.key === key) ?? { id: (id += 1), key, enters: true, isLeaving: false }),
    ...drawn.filter(({ isLeaving }) => isLeaving),
    ...open.filter(({ key }) => !keys.includes(key)).map((page) => ({ ...page, isLeaving: true })),
  ];
}

/** The pages of a stack, from the lowest up, and over them those that still slide out, until `forget` is told of them. */
export function useOpenPages(keys: readonly string[]) {
  const isReduced = useReducedMotion();
  const [drawn, setDrawn] = useState<readonly OpenPage[]>(() => followPath([], keys).map((page) => ({ ...page, enters: false })));
  let pages = followPath(drawn, keys);
  if (isReduced && pages !== drawn) {
    pages = pages.filter(({ isLeaving }) => !isLeaving).map((page) => ({ ...page, enters: false }));
  }
  if (pages !== drawn) setDrawn(pages);
  const [forget] = useState(() => (id: number) => setDrawn((current) => current.filter((page) => page.id !== id)));
  return { pages, forget };
}
