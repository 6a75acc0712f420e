import { createContext, useContext, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View, type ViewStyle } from 'react-native';
import { useAnimatedReaction } from 'react-native-reanimated';

import type { ChatScrollHandle, ChatScrollRow as phoneRow, ChatScrollView as phone } from './chat-scroll-view';
import { selectsByMouse } from './mouse-selection.web';
import { createChatScroller } from './page/chat-scroller';
import { followDrags } from './page/drag-events';
import { followPresses } from './page/press-events';
import { useSteadyCallback } from './steady-callback';
import { scrollsDown } from './styles.web';

const ScrollerContext = createContext<ReturnType<typeof createChatScroller> | null>(null);

/** A browser makes room for its keyboard by itself. The rest of a chat's scrolling is made here. */
export const ChatScrollView = (({
  ref,
  children,
  blankSpace,
  covered,
  keepsPressed = false,
  freeze: _freeze,
  keyboardOffset: _keyboardOffset,
  maintainVisibleContentPosition,
  onLayout,
  onContentSizeChange,
  onContentInsetChange,
  onScroll,
  onHandled,
  onScrollBeginDrag,
  onScrollEndDrag,
  onMomentumScrollBegin: _onMomentumScrollBegin,
  onMomentumScrollEnd: _onMomentumScrollEnd,
  ...view
}) => {
  const [scroller] = useState(createChatScroller);
  const handle = useRef<ChatScrollHandle>(null);
  const foot = useRef<View>(null);
  useImperativeHandle(ref, () => handle.current!, []);

  useLayoutEffect(() =>
    scroller.take({
      onLayout,
      onContentSizeChange,
      onContentInsetChange,
      onScroll,
      blank: () => blankSpace.get(),
      firstToKeep: maintainVisibleContentPosition?.minIndexForVisible ?? 0,
      keepsPressed,
    }),
  );

  const beginDrag = useSteadyCallback(onScrollBeginDrag);
  const endDrag = useSteadyCallback(onScrollEndDrag);
  const press = useSteadyCallback(onHandled);
  useLayoutEffect(() => {
    const list = handle.current!;
    const element = list as unknown as HTMLElement;
    const scrollTo = list.scrollTo;
    list.scrollTo = (...way) => {
      scrollTo(...way);
      scroller.moved();
    };
    const unwatch = scroller.watch({
      view: element,
      content: list.getInnerViewRef() as unknown as HTMLElement,
      foot: foot.current as unknown as HTMLElement,
    });
    const unfollow = followDrags(element, {
      onBegin: () => beginDrag(),
      onEnd: () => endDrag(),
      isOwnMove: scroller.isOwnMove,
    });
    const unpress = followPresses(element, () => press());
    const unselect = selectsByMouse(element);
    element.addEventListener('scroll', scroller.scrolled);
    return () => {
      unwatch();
      unfollow();
      unpress();
      unselect();
      element.removeEventListener('scroll', scroller.scrolled);
    };
  }, [beginDrag, endDrag, press, scroller]);

  useAnimatedReaction(
    () => blankSpace.get(),
    () => scroller.blankChanged(),
  );

  return (
    <ScrollerContext value={scroller}>
      <ScrollView {...view} ref={handle} style={[scrollsDown, covered && clearOf(covered)]}>
        {children}
        <View ref={foot} style={styles.foot} />
      </ScrollView>
    </ScrollerContext>
  );
}) satisfies typeof phone;

/** A browser tells a view of its new size, but not of its new place. */
export const ChatScrollRow = (({ ref, onLayout, ...row }) => {
  const scroller = useContext(ScrollerContext);
  const element = useRef<View>(null);
  useImperativeHandle(ref, () => element.current!, []);

  const report = useSteadyCallback(onLayout);
  useLayoutEffect(
    () => scroller?.watchRow(element.current as unknown as HTMLElement, (layout) => report(layout)),
    [report, scroller],
  );
  return <View {...row} ref={element} />;
}) satisfies typeof phoneRow;

const clearOf = ({ top, bottom }: { top: number; bottom: number }) =>
  ({ scrollPaddingTop: top, scrollPaddingBottom: bottom }) as ViewStyle;

const styles = StyleSheet.create({
  foot: { position: 'absolute', left: 0, width: 1, height: 1, pointerEvents: 'none' },
});
