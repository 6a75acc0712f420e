import type { RefObject } from 'react';
import type { ScrollView } from 'react-native';

/** A mouse drags what scrolls sideways, or the bar that shows under it. Phones do both by themselves. */
export function useMouseScroll(_scroller: RefObject<ScrollView | null>): void {}
