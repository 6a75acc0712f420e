import { ZoomIn, ZoomOut } from 'react-native-reanimated';

import { duration, spring } from '@/foundation/motion';

const { damping, stiffness, mass } = spring.settle;

export const TILE_IN = ZoomIn.springify().damping(damping).stiffness(stiffness).mass(mass);

export const TILE_OUT = ZoomOut.duration(duration.fast);
