import type { ScrollViewProps, ViewStyle } from 'react-native';

export interface Snapping {
  /** What a sideways scroller needs to come to rest at the start of an item, at most one further for each fling. */
  scroller(interval: number): ScrollViewProps;
  /** The style of each item. */
  item: ViewStyle;
}

export const snapping = {
  scroller: (interval) => ({
    snapToInterval: interval,
    snapToAlignment: 'start',
    decelerationRate: 'fast',
    disableIntervalMomentum: true,
  }),
  item: {},
} satisfies Snapping;
