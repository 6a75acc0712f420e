import { useEffect, useRef, type ReactNode, type Ref } from 'react';
import { ScrollView, useWindowDimensions, type ScrollViewProps } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { spacing } from '@/foundation/theme/tokens';

interface ScrollingProps extends ScrollViewProps {
  ref?: Ref<ScrollView>;
}

/** For what scrolls in a screen that is a sheet: else an Android sheet takes each drag down for itself, and closes. */
export const SheetScrollView = (props: ScrollingProps) => <ScrollView nestedScrollEnabled {...props} />;

interface SheetScrollProps extends Pick<ScrollViewProps, 'contentContainerStyle' | 'keyboardShouldPersistTaps'> {
  children?: ReactNode;
  /** Names what it shows. Anything else begins at its top, also when a field in it takes the focus at once. */
  shows?: string;
}

/** The content of a sheet that is as high as its content. It scrolls only when the window is too low for it. */
export function SheetScroll({ shows, ...props }: SheetScrollProps) {
  const { height } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const maxHeight = height - insets.top - insets.bottom - spacing.md;
  const view = useRef<ScrollView>(null);
  useEffect(() => view.current?.scrollTo({ y: 0, animated: false }), [shows]);
  return <SheetScrollView {...props} ref={view} alwaysBounceVertical={false} style={{ flexGrow: 0, maxHeight }} />;
}
