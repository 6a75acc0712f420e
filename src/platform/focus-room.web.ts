import type { ViewStyle } from 'react-native';

import type * as phone from './focus-room';

export const focusRoom = ((top, bottom) =>
  ({ scrollPaddingTop: top, scrollPaddingBottom: bottom }) as ViewStyle) satisfies typeof phone.focusRoom;
