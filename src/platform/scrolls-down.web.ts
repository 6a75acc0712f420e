import type { ViewStyle } from 'react-native';

import type { scrollsDown as phone } from './scrolls-down';

/**
 * What the screen says about its touches ends at each scroller in it: there a browser would take a sideways finger, and
 * perhaps leave the page with it.
 */
export const scrollsDown = { touchAction: 'pan-y' } as ViewStyle satisfies typeof phone;
