import { memo, startTransition, useContext, useEffect, useState, type ComponentProps, type Key, type ReactNode } from 'react';

import { NearEndContext } from './page-scroll';
import { VStack } from './stacks';

const LIST_PAGE_SIZE = 40;

interface ForEachProps<Item> {
  data: readonly Item[];
  keyExtractor: (item: Item, index: number) => Key;
  children: (entry: { item: Item; index: number }) => ReactNode;
  /** For systems that lay out lists by themselves. */
  estimatedItemSize?: number;
}

/** The items of a list. In a scrolling page more of them are drawn whenever the reader nears the end. */
function ForEach<Item>({ data, keyExtractor, children }: ForEachProps<Item>) {
  const follow = useContext(NearEndContext);
  const [shown, setShown] = useState(LIST_PAGE_SIZE);
  const { length } = data;
  useEffect(
    // Drawn in slices between the frames, so that scrolling goes on meanwhile.
    () => follow?.(() => startTransition(() => setShown((count) => (count < length ? count + LIST_PAGE_SIZE : count)))),
    [follow, length],
  );
  const drawn = follow ? data.slice(0, shown) : data;
  return drawn.map((item, index) => <Entry key={keyExtractor(item, index)} item={item} index={index} draw={children as Draw} />);
}

type Draw = (entry: { item: unknown; index: number }) => ReactNode;

/** Drawn anew only when its own item changes, however long the list has grown. */
const Entry = memo(function Entry({ item, index, draw }: { item: unknown; index: number; draw: Draw }) {
  return draw({ item, index });
});

/** A vertical stack for long lists. */
export function LazyVStack(props: ComponentProps<typeof VStack>) {
  return <VStack {...props} />;
}

LazyVStack.ForEach = ForEach;
export { ForEach as LazyVStackForEach };
