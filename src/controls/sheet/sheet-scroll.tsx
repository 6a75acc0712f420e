import type { ReactNode } from 'react';
import { ScrollView, useWindowDimensions, type ScrollViewProps } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { spacing } from '@/foundation/theme/tokens';

interface SheetScrollProps extends Pick<ScrollViewProps, 'contentContainerStyle' | 'keyboardShouldPersistTaps'> {
  children?: ReactNode;
}

/** The content of a sheet that is as high as its content. It scrolls only when the window is too low for it. */
export function SheetScroll(props: SheetScrollProps) {
  const { height } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const maxHeight = height - insets.top - insets.bottom - spacing.md;
  return <ScrollView {...props} alwaysBounceVertical={false} style={{ flexGrow: 0, maxHeight }} />;
}
