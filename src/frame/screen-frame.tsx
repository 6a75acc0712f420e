import IconX from '@tabler/icons-react-native/IconX';
import type { ReactNode } from 'react';

import { SCREENS, type Presentation, type ScreenName } from '@/app-state/screens';
import { goBackOr } from '@/auth/go-back';
import { GlassIconButton } from '@/controls/glass-icon-button';
import { useColors } from '@/foundation/theme/theme';
import { ScreenSheet, type ScreenSheetProps } from '@/platform/screen-sheet';

/** What screen readers call the screens that a browser shows as dialogs. */
const NAMES: Record<ScreenName, string> = {
  settings: 'Settings',
  store: 'Store',
  library: 'Library',
  files: 'Files',
  pricing: 'Plans',
  work: 'Work',
  update: 'Update',
  boost: 'Extra usage',
  'reset-notice': 'Usage reset',
  lock: 'Lock this thread',
  'redeem/[code]': 'Redeem a code',
  upgrade: 'Upgrade',
};

const HEIGHTS: Record<Presentation, ScreenSheetProps['height']> = {
  modal: 'full',
  tallSheet: 0.6,
  workSheet: 0.5,
  fittedSheet: 'fitted',
};

/** They are pulled down on phones, and have no button to close them. */
const PULLED_DOWN: readonly ScreenName[] = ['files', 'work'];

interface ScreenFrameProps {
  /** The name of the screen's route. */
  name: string;
  /** The person can't close it just now. */
  isHeld: boolean;
  children: ReactNode;
}

/** Around every screen of somebody who is signed in. Those over the home screen lie in a sheet. */
export function ScreenFrame({ name, isHeld, children }: ScreenFrameProps) {
  const { sheet } = useColors();
  if (!(name in SCREENS)) return children;
  const screen = name as ScreenName;
  const presentation: Presentation = SCREENS[screen];
  const close = () => goBackOr('/');
  return (
    <ScreenSheet
      name={NAMES[screen]}
      height={HEIGHTS[presentation]}
      ground={sheet}
      hasGrabber={presentation === 'tallSheet'}
      growsOnScroll={presentation === 'tallSheet'}
      isHeld={isHeld}
      closeButton={PULLED_DOWN.includes(screen) && <GlassIconButton sf="xmark" fallback={IconX} label="Close" onPress={close} />}
      onClose={close}
    >
      {children}
    </ScreenSheet>
  );
}
