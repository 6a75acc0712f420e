import type { ViewStyle } from 'react-native';

/** For the end of a list in a sheet that may stand at half its height: what then hangs over the window's edge. */
export const sheetOverhang: ViewStyle = {};
