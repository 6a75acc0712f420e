import { useRef, useState, type ReactNode } from 'react';
import {
  Platform,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollView,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';

import { clamp } from '@/foundation/clamp';
import { usePagerGesture } from '@/foundation/visibility';

import { Strip } from './strip';

/** An offset brought back into the range that can be scrolled. */
export const clampedOffset = (offset: number, content: number, view: number) =>
  clamp(offset, 0, Math.max(content - view, 0));

interface SideScrollProps {
  style?: StyleProp<ViewStyle>;
  /** A press on the content leaves the keyboard up. */
  keepsKeyboard?: boolean;
  children: ReactNode;
}

/**
 * Lets wide content scroll sideways. While it can, a swipe on it moves the content and not the pager of the screen.
 */
export function SideScroll({ style, keepsKeyboard = false, children }: SideScrollProps) {
  const pager = usePagerGesture();
  const scroller = useRef<ScrollView>(null);
  const place = useRef({ view: 0, content: 0, offset: 0 });
  const [canScroll, setCanScroll] = useState(false);

  /** A wider view or narrower content may leave the offset beyond the end. */
  const measured = (next: { view?: number; content?: number }) => {
    const { view, content, offset } = Object.assign(place.current, next);
    setCanScroll(view > 0 && content > view + 1);
    const clamped = clampedOffset(offset, content, view);
    if (view <= 0 || clamped === offset) return;
    place.current.offset = clamped;
    scroller.current?.scrollTo({ x: clamped, animated: false });
  };

  const settled = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    place.current.offset = nativeEvent.contentOffset.x;
  };

  const list = (
    <Strip
      ref={scroller}
      // A browser knows by itself, and would keep a finger on the content from scrolling the page.
      scrollEnabled={canScroll || Platform.OS === 'web'}
      directionalLockEnabled
      bounces={false}
      keyboardShouldPersistTaps={keepsKeyboard ? 'always' : undefined}
      contentContainerStyle={style}
      onLayout={({ nativeEvent }) => measured({ view: nativeEvent.layout.width })}
      onContentSizeChange={(content) => measured({ content })}
      onScrollEndDrag={settled}
      onMomentumScrollEnd={settled}
    >
      {children}
    </Strip>
  );
  if (!pager) return list;
  const pan = Gesture.Native();
  return (
    <GestureDetector gesture={canScroll ? pan.blocksExternalGesture(pager) : pan} userSelect="text" touchAction="auto">
      {list}
    </GestureDetector>
  );
}
