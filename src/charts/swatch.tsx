/*
 * Draws a legend's small colour sample, with its size and corners set by the shape and its
 * colouring left to `tellingGround`.
 */
import { View } from 'react-native';

import { tellingGround } from '@/foundation/telling-ground';

export type KeyShape = 'line' | 'block' | 'dot';

const SHAPES = {
  line: { width: 12, height: 2, borderRadius: 1 },
  block: { width: 10, height: 10, borderRadius: 3 },
  dot: { width: 8, height: 8, borderRadius: 4 },
} as const;

export const Swatch = ({ shape, color }: { shape: KeyShape; color: string }) => (
  <View style={[SHAPES[shape], tellingGround(color)]} />
);
