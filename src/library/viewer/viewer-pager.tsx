/*
 * Lays the items out in a paging strip and keeps two positions in step: the index held by the
 * parent and the page on which the scroller stands. A swipe that comes to rest reports its page
 * upward, while an index set from outside scrolls the strip. The width is measured first, since
 * both directions reckon with it.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View, type ScrollView } from 'react-native';

import { keyOf } from '@/attachments/library-api';
import { Strip } from '@/controls/strip';
import { clamp } from '@/foundation/clamp';
import { detent } from '@/foundation/haptics';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useScrollRest } from '@/platform/scroll-rest';
import { snapping } from '@/platform/snapping';

import type { LibraryItem } from '../item';
import { ViewerBody } from './viewer-body';

interface Props {
  items: readonly LibraryItem[];
  index: number;
  onIndex: (index: number) => void;
  /** The viewer has slid in. */
  landed: boolean;
}

interface Size {
  width: number;
  height: number;
}

/** The items side by side, one to a page. */
export function ViewerPager(props: Props) {
  const [size, setSize] = useState<Size | null>(null);
  return (
    <View
      style={styles.fill}
      onLayout={({ nativeEvent: { layout } }) => {
        const { width, height } = layout;
        // Keeps the old object when nothing has changed, so that a mere layout pass draws no pages
        // anew.
        setSize((now) => (now?.width === width && now.height === height ? now : { width, height }));
      }}
    >
      {size && size.width > 0 && <Pages {...props} size={size} />}
    </View>
  );
}

function Pages({ items, index, onIndex, landed, size }: Props & { size: Size }) {
  const { width, height } = size;
  const scroller = useRef<ScrollView>(null);
  const last = items.length - 1;
  /** One finger moves the picture on view instead. */
  const [isZoomed, setIsZoomed] = useState(false);
  /** The page that the scroller stands on. */
  const standing = useRef(index);
  const rested = useSteadyCallback((x: number) => {
    // At a width of 400, resting at 790 gives 1.975 and so page 2. The clamp holds a bounce past
    // either end to a page that exists.
    const page = clamp(Math.round(x / width), 0, last);
    // Noted before `onIndex`, so that the effect below finds the scroller already in place and
    // doesn't scroll again.
    standing.current = page;
    if (page === index) return;
    detent();
    onIndex(page);
  });
  const restProps = useScrollRest(scroller, rested);

  const place = useSteadyCallback(() => {
    standing.current = index;
    scroller.current?.scrollTo({ x: index * width, animated: false });
  });
  // The phone was turned, or a page in front of this one is gone.
  useLayoutEffect(() => place(), [width, items.length, place]);
  // Catches an index that was changed by something other than a swipe.
  useLayoutEffect(() => {
    if (standing.current !== index) place();
  }, [index, place]);

  // Every item keeps its slot, so that page times width stays its offset. Bodies are drawn only
  // for the front page and, once landed, for one to each side: at index 3 those are 2, 3 and 4.
  return (
    <Strip
      ref={scroller}
      pagingEnabled
      scrollEnabled={!isZoomed}
      directionalLockEnabled
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      contentOffset={{ x: index * width, y: 0 }}
      {...restProps}
      style={{ width, height }}
    >
      {items.map((item, at) => (
        <View key={keyOf(item)} aria-hidden={at !== index} style={[size, snapping.item]}>
          {Math.abs(at - index) <= (landed ? 1 : 0) && (
            <ViewerBody item={item} active={at === index} landed={landed} width={width} height={height} onZoom={setIsZoomed} />
          )}
        </View>
      ))}
    </Strip>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
