import type { ViewStyle } from 'react-native';

/** Shows nothing of what lies outside the view's bounds. */
export const clipped: Pick<ViewStyle, 'overflow'> = { overflow: 'hidden' };
