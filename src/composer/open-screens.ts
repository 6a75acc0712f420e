import { openScreen } from '@/app-state/screens';

/** Opens the library to choose what to attach. */
export const openLibraryPicker = () => openScreen('library', { pick: '1' });

/** Offers a plan with more. `reason` says what the person ran out of. */
export const openUpgrade = (reason = 'general') => openScreen('upgrade', { reason });

export const openStore = () => openScreen('store');
