/*
 * Draws a line one point high in the hairline colour, stretched across its parent and kept from
 * shrinking.
 */
import { View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import type { UiPartProps } from '../frame/runtime';

export function UiDivider({ style }: UiPartProps) {
  const { hairline } = useColors();
  return <View role="none" style={[{ height: 1, alignSelf: 'stretch', flexShrink: 0, backgroundColor: hairline }, style]} />;
}
