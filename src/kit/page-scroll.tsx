import { createContext, useRef, useState, type ReactNode } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent, StyleProp, ViewStyle } from 'react-native';

import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { KeyboardScrollView, type ScrollingView } from '@/platform/keyboard-scroll-view';
import { dragDismiss } from '@/platform/small-differences';
import { scrollsDown } from '@/platform/styles';
import { windowRectNow } from '@/platform/view-rects';

import { PageViewContext, type PageView } from './on-appear';
import { Refreshing } from './refreshing';

/** How close to the end of a page its lists draw more, in points. */
const NEAR_END_DISTANCE = 800;
const SCROLL_EVENT_MS = 64;

type Follow = (listener: () => void) => () => void;

/** Given by a page to its long lists: they hear when the reader nears the end. */
export const NearEndContext = createContext<Follow | null>(null);

function createListeners() {
  const listeners = new Set<() => void>();
  return {
    follow: (listener: () => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    tell: () => {
      for (const listener of listeners) listener();
    },
  };
}

interface PageScrollProps {
  children: ReactNode;
  /** Reads a part of the page again when it is pulled down. What fails is up to the page to tell. */
  refresh?: () => Promise<unknown>;
  showsIndicator?: boolean;
  /** It is a part of a screen, which shows behind it and has gestures of its own. */
  isClear?: boolean;
  contentStyle: StyleProp<ViewStyle>;
}

/** The scrolling body of a page. The field that is typed in stays above the keyboard. */
export function PageScroll({ children, refresh, showsIndicator = true, isClear = false, contentStyle }: PageScrollProps) {
  const colors = useColors();
  const view = useRef<ScrollingView>(null);
  const offset = useRef(0);
  const [ends] = useState(createListeners);
  const [moves] = useState(createListeners);
  const heights = useRef({ view: 0, content: 0 });
  const [page] = useState<PageView>(() => ({
    follow: moves.follow,
    span: () => {
      const rect = view.current && windowRectNow(view.current);
      return rect && { top: rect.y, bottom: rect.y + rect.height };
    },
    offset: () => offset.current,
    scrollTo(y) {
      offset.current = y;
      view.current?.scrollTo({ y, animated: false });
    },
  }));

  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, layoutMeasurement, contentSize } = nativeEvent;
    offset.current = contentOffset.y;
    if (contentOffset.y + layoutMeasurement.height > contentSize.height - NEAR_END_DISTANCE) ends.tell();
    moves.tell();
  };
  /** A page that doesn't fill its view can't be scrolled, so nothing else would bring the rest of a list. */
  const measured = (change: Partial<{ view: number; content: number }>) => {
    Object.assign(heights.current, change);
    const { view: room, content } = heights.current;
    if (room > 0 && content > 0 && content <= room) ends.tell();
    moves.tell();
  };

  return (
    <KeyboardScrollView
      viewRef={view}
      keyboardGap={spacing.xl}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={dragDismiss}
      showsVerticalScrollIndicator={showsIndicator}
      scrollEventThrottle={SCROLL_EVENT_MS}
      onScroll={onScroll}
      onLayout={({ nativeEvent }) => measured({ view: nativeEvent.layout.height })}
      onContentSizeChange={(_width, height) => measured({ content: height })}
      refreshControl={refresh && <Refreshing refresh={refresh} />}
      style={[{ flex: 1, alignSelf: 'stretch' }, isClear ? scrollsDown : { backgroundColor: colors.sheet }]}
      contentContainerStyle={contentStyle}
    >
      <NearEndContext value={ends.follow}>
        <PageViewContext value={page}>{children}</PageViewContext>
      </NearEndContext>
    </KeyboardScrollView>
  );
}
