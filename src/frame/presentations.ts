import type { NativeStackNavigationOptions } from 'expo-router';

import type { Presentation } from '@/app-state/screens';
import type { Palette } from '@/foundation/theme/palettes';
import { HAS_GLASS } from '@/platform/glass';

/** A wide browser window shows every sheet as a dialog in its middle. */
type ScreenOptions = NativeStackNavigationOptions & { webModalStyle: { width?: number; height?: string } };

/** The router's own height leaves half of a tablet empty. */
const TALL_DIALOG = { height: 'min(82dvh, 860px)' };

const PRESENTATIONS: Record<Presentation, ScreenOptions> = {
  modal: { presentation: 'fullScreenModal', animation: 'slide_from_bottom', webModalStyle: TALL_DIALOG },
  tallSheet: {
    presentation: 'formSheet',
    sheetAllowedDetents: [0.6, 1],
    sheetGrabberVisible: true,
    webModalStyle: TALL_DIALOG,
  },
  workSheet: {
    presentation: 'formSheet',
    sheetAllowedDetents: [0.5, 1],
    // It draws a grabber of its own, which phones without system grabbers have too.
    sheetGrabberVisible: false,
    sheetExpandsWhenScrolledToEdge: false,
    webModalStyle: TALL_DIALOG,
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
