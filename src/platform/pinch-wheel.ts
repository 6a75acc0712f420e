import type { RefObject } from 'react';
import type { View } from 'react-native';

import type { TrackpadPinch } from './mac-pinch';

/** Hears two fingers pinch on a trackpad. The functions must stay the same. Phones have none. */
export function usePinchWheel(_view: RefObject<View | null>, _pinch: TrackpadPinch): void {}
