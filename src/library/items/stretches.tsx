import { useContext, useEffect, useRef, useState, type ReactNode } from 'react';
import { useWindowDimensions, View } from 'react-native';

import { keyOf } from '@/attachments/library-api';
import { PageViewContext } from '@/kit/on-appear';
import { windowRectNow } from '@/platform/view-rects';

import type { LibraryItem } from '../item';

/** So many items are drawn, or not drawn, together. */
const STRETCH = 6;
/** How far beyond what is seen they are drawn, in heights of the window. */
const REACH = 0.9;

interface Props {
  items: readonly LibraryItem[];
  /** In points, as exactly as can be told. */
  heightOf: (item: LibraryItem) => number;
  /** Between neighbours. */
  gap?: number;
  children: (item: LibraryItem, index: number) => ReactNode;
}

/** A column of any length. Only what is near the visible part of its page is drawn; the rest keeps its place. */
export function Stretches({ items, heightOf, gap = 0, children }: Props) {
  const stretches: { at: number; top: number; height: number; items: readonly LibraryItem[] }[] = [];
  let top = 0;
  for (let at = 0; at < items.length; at += STRETCH) {
    const part = items.slice(at, at + STRETCH);
    const height = part.reduce((sum, item) => sum + heightOf(item), gap * (part.length - 1));
    stretches.push({ at, top, height, items: part });
    top += height + gap;
  }
  return stretches.map(({ at, top: begin, height, items: part }) => (
    <Stretch key={at} top={begin} height={height} gap={gap}>
      {() => part.map((item, index) => <View key={keyOf(item)}>{children(item, at + index)}</View>)}
    </Stretch>
  ));
}

interface StretchProps {
  /** Where it begins in its column. */
  top: number;
  height: number;
  gap: number;
  children: () => ReactNode;
}

function Stretch({ top, height, gap, children }: StretchProps) {
  const page = useContext(PageViewContext);
  const { height: windowHeight } = useWindowDimensions();
  const view = useRef<View>(null);
  const [isNear, setIsNear] = useState(page === null || top < windowHeight);

  useEffect(() => {
    if (!page) return;
    const reach = REACH * windowHeight;
    const look = () => {
      const rect = view.current && windowRectNow(view.current);
      const span = page.span();
      if (rect && span) setIsNear(rect.y < span.bottom + reach && rect.y + rect.height > span.top - reach);
    };
    look();
    return page.follow(look);
  }, [page, windowHeight]);

  return (
    <View ref={view} collapsable={false} style={isNear ? { gap } : { height }}>
      {isNear && children()}
    </View>
  );
}
