import type { NativeStackNavigationOptions } from 'expo-router';

import type { Presentation } from '@/app-state/screens';
import type { Palette } from '@/foundation/theme/palettes';
import { HAS_GLASS } from '@/platform/glass';

/** A wide browser window shows every sheet as a dialog in its middle. */
type ScreenOptions = NativeStackNavigationOptions & { webModalStyle?: { width: number } };

const PRESENTATIONS: Record<Presentation, ScreenOptions> = {
  modal: { presentation: 'fullScreenModal', animation: 'slide_from_bottom' },
  tallSheet: { presentation: 'formSheet', sheetAllowedDetents: [0.6, 1], sheetGrabberVisible: true },
  workSheet: {
    presentation: 'formSheet',
    sheetAllowedDetents: [0.5, 1],
    // It draws a grabber of its own, which phones without system grabbers have too.
    sheetGrabberVisible: false,
    sheetExpandsWhenScrolledToEdge: false,
  },
  fittedSheet: {
    presentation: 'formSheet',
    sheetAllowedDetents: 'fitToContents',
    sheetGrabberVisible: false,
    webModalStyle: { width: 420 },
  },
};

export function presentationOptions(presentation: Presentation, colors: Palette): ScreenOptions {
  const isGlass = presentation === 'fittedSheet' && HAS_GLASS;
  return {
    ...PRESENTATIONS[presentation],
    contentStyle: { backgroundColor: isGlass ? 'transparent' : colors.sheet },
  };
}
