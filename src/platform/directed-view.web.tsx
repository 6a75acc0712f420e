import { View, type ViewProps } from 'react-native';

import type { DirectedView as phone } from './directed-view';

/** In a browser the direction is an attribute, which the starts and ends of styles inside follow too. */
export const DirectedView = (({ direction, ...view }) => (
  <View {...view} {...({ dir: direction } as ViewProps)} />
)) satisfies typeof phone;
