import { makeMutable } from 'react-native-reanimated';

import { DOCK_BAR_HEIGHT } from './shell-geometry';

/** Of the composer with its draft and all that stands on it now, in points. */
export const dockHeight = makeMutable<number>(DOCK_BAR_HEIGHT);
