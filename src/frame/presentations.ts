import type { NativeStackNavigationOptions } from 'expo-router';
import { Platform } from 'react-native';

import type { Presentation } from '@/app-state/screens';
import type { Palette } from '@/foundation/theme/palettes';
import { HAS_GLASS } from '@/platform/glass';

const PRESENTATIONS: Record<Presentation, NativeStackNavigationOptions> = {
  modal: { presentation: 'fullScreenModal', animation: 'slide_from_bottom' },
  tallSheet: { presentation: 'formSheet', sheetAllowedDetents: [0.6, 1], sheetGrabberVisible: true },
  workSheet: {
    presentation: 'formSheet',
    sheetAllowedDetents: [0.5, 1],
    // It draws a grabber of its own, which phones without system grabbers have too.
    sheetGrabberVisible: false,
    sheetExpandsWhenScrolledToEdge: false,
  },
  fittedSheet: { presentation: 'formSheet', sheetAllowedDetents: 'fitToContents', sheetGrabberVisible: false },
};

/** In a browser the screens below stay in sight, and the sheet over them is the app's own. */
const DRAWN_BY_APP: NativeStackNavigationOptions = {
  presentation: 'transparentModal',
  contentStyle: { backgroundColor: 'transparent' },
};

export function presentationOptions(presentation: Presentation, colors: Palette): NativeStackNavigationOptions {
  if (Platform.OS === 'web') return DRAWN_BY_APP;
  const isGlass = presentation === 'fittedSheet' && HAS_GLASS;
  return {
    ...PRESENTATIONS[presentation],
    contentStyle: { backgroundColor: isGlass ? 'transparent' : colors.sheet },
  };
}
