import type { RefObject } from 'react';
import type { ScrollView } from 'react-native';

/**
 * Takes a scroller along when its content moves by the change of `origin`. Phones do so by themselves, for what
 * `maintainVisibleContentPosition` names.
 */
export const useScrollAlong = (_scroller: RefObject<ScrollView | null>, _origin: number): void => {};
