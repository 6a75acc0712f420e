import { colorScheme } from '@/platform/color-scheme';

import { createPref } from './prefs';
import { useStore } from './store';
import { schemeChanged } from './theme/scheme';

export const APPEARANCES = ['system', 'light', 'dark'] as const;

export type Appearance = (typeof APPEARANCES)[number];

const isAppearance = (value: string): value is Appearance => APPEARANCES.some((appearance) => appearance === value);

const appearancePref = createPref<Appearance>('appearance', 'system', isAppearance);

function apply() {
  const appearance = appearancePref.get();
  colorScheme.force(appearance === 'system' ? null : appearance);
  schemeChanged();
}

// The app starts in the chosen look: the root layout loads this module before anything is drawn.
apply();
appearancePref.subscribe(apply);

export const chooseAppearance = appearancePref.set;

export const useAppearance = () => useStore(appearancePref);
