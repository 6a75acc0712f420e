import { Easing, withTiming, type EntryOrExitLayoutType } from 'react-native-reanimated';

/** How far a page comes from the side and goes back to it, in points. */
const SHIFT = 56;
const IN = { duration: 300, easing: Easing.bezier(0.05, 0.7, 0.1, 1) };
const OUT = { duration: 200, easing: Easing.bezier(0.3, 0, 0.8, 0.15) };

export const PAGE_IN: EntryOrExitLayoutType = () => {
  'worklet';
  return {
    initialValues: { opacity: 0, transform: [{ translateX: SHIFT }] },
    animations: {
      opacity: withTiming(1, { duration: 200 }),
      transform: [{ translateX: withTiming(0, IN) }],
    },
  };
};

export const PAGE_OUT: EntryOrExitLayoutType = () => {
  'worklet';
  return {
    initialValues: { opacity: 1, transform: [{ translateX: 0 }] },
    animations: {
      opacity: withTiming(0, { duration: 160 }),
      transform: [{ translateX: withTiming(SHIFT, OUT) }],
    },
  };
};
