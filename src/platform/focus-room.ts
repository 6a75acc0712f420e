import type { ViewStyle } from 'react-native';

/** Keeps what keys reach in a scroller clear of the bars that lie over its ends. Phones have no such keys. */
export const focusRoom = (_top: number, _bottom: number): ViewStyle | null => null;
