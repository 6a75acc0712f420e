import { Platform } from 'react-native';

import { withAlpha, type Palette } from '@/foundation/theme/palettes';

/** The caret and the selection of a text field. Android lays the selection's colour over the words as it is. */
export const fieldInks = ({ foreground }: Palette) => ({
  cursorColor: foreground,
  selectionHandleColor: foreground,
  selectionColor: Platform.OS === 'android' ? withAlpha(foreground, 0.2) : foreground,
});
