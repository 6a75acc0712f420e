import type { ReactNode, Ref } from 'react';
import { View, type HostInstance, type ScrollView, type ScrollViewProps, type ViewProps } from 'react-native';
import { KeyboardChatScrollView } from 'react-native-keyboard-controller';
import type Animated from 'react-native-reanimated';
import type { SharedValue } from 'react-native-reanimated';

export type ChatScrollHandle = ScrollView & { getInnerViewRef(): HostInstance | null };

type Passed =
  | 'contentContainerStyle'
  | 'scrollIndicatorInsets'
  | 'maintainVisibleContentPosition'
  | 'scrollsToTop'
  | 'onScrollToTop'
  | 'onTouchStart'
  | 'onTouchEnd'
  | 'onTouchCancel'
  | 'testID';

/** Heights and offsets are in points. */
export interface ChatScrollViewProps extends Pick<ScrollViewProps, Passed> {
  ref?: Ref<ChatScrollHandle>;
  /** `ChatScrollRow`s, and whatever else stands between them. */
  children?: ReactNode;
  /** Room after the content, which the keyboard may take up. */
  blankSpace: SharedValue<number>;
  /** What lies over its ends. Keys don't stop below it. */
  covered?: { top: number; bottom: number };
  /** What `maintainVisibleContentPosition` keeps can be pressed: it is in its place also between two drawings. */
  keepsPressed?: boolean;
  /** While true the keyboard moves nothing. */
  freeze: SharedValue<boolean>;
  /** The part of the keyboard's height that does not cover the view. */
  keyboardOffset: number;
  onLayout: (height: number) => void;
  onContentSizeChange: (width: number, height: number) => void;
  /** The room after the content, as it now is. */
  onContentInsetChange: (insets: { bottom: number }) => void;
  onScroll: (offsetY: number) => void;
  /** A person presses something in it, or drags it. Also told of the beginning of a scroll. */
  onHandled: () => void;
  onScrollBeginDrag: () => void;
  onScrollEndDrag: () => void;
  onMomentumScrollBegin: () => void;
  onMomentumScrollEnd: () => void;
}

/**
 * The scroll view of a chat. A drag dismisses the keyboard, and the keyboard lifts the content only while its end
 * shows.
 */
export function ChatScrollView({ ref, covered: _covered, keepsPressed: _keepsPressed, keyboardOffset, onLayout, onScroll, onHandled, ...view }: ChatScrollViewProps) {
  return (
    <KeyboardChatScrollView
      {...view}
      ref={ref as unknown as Ref<Animated.ScrollView>}
      offset={keyboardOffset}
      // On iPhones no finger could scroll in the room after the content, which may fill most of the view.
      applyWorkaroundForContentInsetHitTestBug
      keyboardLiftBehavior="whenAtEnd"
      keyboardDismissMode="on-drag"
      keyboardShouldPersistTaps="handled"
      contentInsetAdjustmentBehavior="never"
      automaticallyAdjustContentInsets={false}
      automaticallyAdjustKeyboardInsets={false}
      automaticallyAdjustsScrollIndicatorInsets={false}
      scrollEventThrottle={16}
      // On Android words that can be selected take the focus when they are touched, and the view would jump to them.
      scrollsChildToFocus={false}
      onTouchStart={(event) => {
        onHandled();
        view.onTouchStart?.(event);
      }}
      onTouchMove={onHandled}
      onTouchEnd={(event) => {
        onHandled();
        view.onTouchEnd?.(event);
      }}
      onLayout={({ nativeEvent }) => onLayout(nativeEvent.layout.height)}
      onScroll={({ nativeEvent }) => onScroll(nativeEvent.contentOffset.y)}
    />
  );
}

/** Where a row stands in the content. */
export interface RowLayout {
  y: number;
  height: number;
}

interface ChatScrollRowProps extends Omit<ViewProps, 'onLayout'> {
  ref?: Ref<View>;
  /** Told whenever the row moves within the content, too. */
  onLayout: (layout: RowLayout) => void;
}

/** A direct child of the content that must know where it stands. */
export function ChatScrollRow({ onLayout, ...row }: ChatScrollRowProps) {
  return (
    <View
      {...row}
      collapsable={false}
      onLayout={({ nativeEvent: { layout } }) => onLayout({ y: layout.y, height: layout.height })}
    />
  );
}
