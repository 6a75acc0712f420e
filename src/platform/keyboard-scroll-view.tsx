import type { Ref } from 'react';
import type { HostInstance, ScrollView, ScrollViewProps } from 'react-native';
import { KeyboardAwareScrollView, type KeyboardAwareScrollViewRef } from 'react-native-keyboard-controller';

export type ScrollingView = HostInstance & Pick<ScrollView, 'scrollTo'>;

export interface KeyboardScrollViewProps extends ScrollViewProps {
  /** Set to the view on screen. */
  viewRef?: Ref<ScrollingView>;
  /** How far the field that is typed in stays above the keyboard, in points. */
  keyboardGap: number;
}

/** Scrolls so that the field that is typed in can be seen. */
export const KeyboardScrollView = ({ viewRef, keyboardGap, ...view }: KeyboardScrollViewProps) => (
  <KeyboardAwareScrollView {...view} ref={viewRef as Ref<unknown> as Ref<KeyboardAwareScrollViewRef>} bottomOffset={keyboardGap} />
);
