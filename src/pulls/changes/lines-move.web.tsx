import { useRef } from 'react';
import type { ScrollView, ViewStyle } from 'react-native';
import { useAnimatedReaction } from 'react-native-reanimated';

import { Strip } from '@/controls/strip';

import type { useLinesMove as phone } from './lines-move';

const PINNED = { position: 'sticky', left: 0, zIndex: 1 } as unknown as ViewStyle;

/** Browsers scroll the lines themselves, as a gesture would keep a mouse from selecting them. */
export const useLinesMove = (({ gutter, width, offset }) => {
  const scroller = useRef<ScrollView>(null);
  /** Where the lines were last seen or put, which is no news to anybody. */
  const known = useRef(0);
  useAnimatedReaction(
    () => offset.get(),
    (x) => {
      if (x === known.current) return;
      known.current = x;
      scroller.current?.scrollTo({ x, animated: false });
    },
  );
  return {
    frame: (lines) => (
      <Strip
        ref={scroller}
        contentContainerStyle={{ minWidth: '100%', width: gutter + width }}
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => {
          const { x } = nativeEvent.contentOffset;
          if (Math.abs(x - known.current) < 1) return;
          known.current = x;
          offset.set(x);
        }}
      >
        {lines}
      </Strip>
    ),
    numbers: PINNED,
    moved: null,
  };
}) satisfies typeof phone;
