import { useMemo, type RefObject } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent, ScrollView, ScrollViewProps } from 'react-native';

/**
 * Tells where a sideways scroller has come to rest, by finger or by itself. `onRest` must stay the same. Gives what the
 * scroller needs for it.
 */
export function useScrollRest(_: RefObject<ScrollView | null>, onRest: (x: number) => void): ScrollViewProps {
  return useMemo(
    () => ({
      onMomentumScrollEnd: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
        onRest(nativeEvent.contentOffset.x),
    }),
    [onRest],
  );
}
