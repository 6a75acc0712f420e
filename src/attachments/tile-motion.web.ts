import { Easing, ZoomIn, ZoomOut } from 'react-native-reanimated';

import { duration } from '@/foundation/motion';

/** A browser's entering motions know no springs: this curve runs over its end as the spring does. */
export const TILE_IN = ZoomIn.duration(duration.slow).easing(Easing.bezier(0.3, 1.3, 0.5, 1));

export const TILE_OUT = ZoomOut.duration(duration.fast);
