import { View, type ViewStyle } from 'react-native';

import type { FadedEnds as phone } from './faded-ends';

export const FadedEnds = (({ children, top, bottom }) => {
  const half = 'rgba(0, 0, 0, 0.22)';
  const stops = [
    `transparent, ${half} ${top / 2}px, black ${top}px`,
    `black calc(100% - ${bottom}px), ${half} calc(100% - ${bottom / 2}px), transparent`,
  ];
  return (
    <View style={{ flex: 1, maskImage: `linear-gradient(to bottom, ${stops.join(', ')})` } as ViewStyle}>{children}</View>
  );
}) satisfies typeof phone;
