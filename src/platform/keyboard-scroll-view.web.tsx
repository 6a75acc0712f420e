import type { Ref } from 'react';
import { ScrollView, type ViewStyle } from 'react-native';

import type { KeyboardScrollView as phone, KeyboardScrollViewProps } from './keyboard-scroll-view';

/**
 * A browser makes room for its keyboard by itself. With flex boxes all the way down it would lay out the whole page
 * again for each row that comes into a long one.
 */
export const KeyboardScrollView = (({ viewRef, keyboardGap: _, style, ...view }: KeyboardScrollViewProps) => (
  <ScrollView {...view} ref={viewRef as Ref<unknown> as Ref<ScrollView>} style={[style, BLOCK]} />
)) satisfies typeof phone;

const BLOCK = { display: 'block' } as unknown as ViewStyle;
