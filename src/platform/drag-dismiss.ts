import type { ScrollViewProps } from 'react-native';

/** Dragging a page puts the keyboard away. */
export const dragDismiss: ScrollViewProps['keyboardDismissMode'] = 'on-drag';
