import type { ViewStyle } from 'react-native';

import type { Snapping } from './snapping';

/** Styles that React Native has no names for. */
const css = (style: object) => style as ViewStyle;

export const snapping = {
  scroller: () => ({ style: css({ scrollSnapType: 'x mandatory' }) }),
  item: css({ scrollSnapAlign: 'start', scrollSnapStop: 'always' }),
} satisfies Snapping;
