import {
  memo,
  startTransition,
  useContext,
  useEffect,
  useRef,
  useState,
  type ComponentProps,
  type Key,
  type ReactNode,
} from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';

import { NO_PAGES, paged } from './list-pages';
import { NearEndContext } from './page-scroll';
import { VStack } from './stacks';

const LIST_PAGE_SIZE = 40;
/** So many rows come into the page at once, which a frame has time for. */
const ROWS_A_FRAME = 5;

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
  const count = useShownCount(follow, data.length);
  const shown = follow ? count : data.length;
  const [list, setList] = useState(() => ({ data, ...paged(data.map(keyExtractor), NO_PAGES) }));
  let { pages } = list;
  if (list.data !== data) {
    const next = { data, ...paged(data.map(keyExtractor), list) };
    pages = next.pages;
    setList(next);
  }
  return pages
    .filter(({ from }) => from < shown)
    .map(({ id, from, to }) => (
      <Rows key={id} data={data} from={from} to={Math.min(to, shown)} keyOf={keyExtractor as KeyOf} draw={children as Draw} />
    ));
}

type KeyOf = (item: unknown, index: number) => Key;
type Draw = (entry: { item: unknown; index: number }) => ReactNode;

interface RowsProps {
  data: readonly unknown[];
  from: number;
  to: number;
  keyOf: KeyOf;
  draw: Draw;
}

const Rows = memo(function Rows({ data, from, to, keyOf, draw }: RowsProps) {
  return data.slice(from, to).map((item, place) => {
    const index = from + place;
    return <Row key={keyOf(item, index)} item={item} index={index} draw={draw} />;
  });
});

/** Drawn anew only when its own item changes. */
const Row = memo(function Row({ item, index, draw }: { item: unknown; index: number; draw: Draw }) {
  return draw({ item, index });
});

function useShownCount(follow: ((listener: () => void) => () => void) | null, length: number) {
  const [shown, setShown] = useState(LIST_PAGE_SIZE);
  const goal = useRef(LIST_PAGE_SIZE);
  const nearEnd = useSteadyCallback(() => {
    // Asked again before the last rows stand, it wants no more than those.
    if (shown < goal.current || shown >= length) return;
    goal.current += LIST_PAGE_SIZE;
    startTransition(() => setShown(shown + ROWS_A_FRAME));
  });
  useEffect(() => follow?.(nearEnd), [follow, nearEnd]);
  useEffect(() => {
    if (shown >= goal.current) return undefined;
    // Without the wait, browsers put all of them into one late frame.
    const frame = requestAnimationFrame(() => startTransition(() => setShown(shown + ROWS_A_FRAME)));
    return () => cancelAnimationFrame(frame);
  }, [shown]);
  return shown;
}

/** A vertical stack for long lists. */
export function LazyVStack(props: ComponentProps<typeof VStack>) {
  return <VStack {...props} />;
}

LazyVStack.ForEach = ForEach;
export { ForEach as LazyVStackForEach };
