import { useAnimatedStyle, useDerivedValue } from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';

import type { MenuMotion } from './use-menu-motion';

/** The choices are fully seen from here on. */
const SHOWN_FROM = 0.7;

/** Moves the rows apart for the computers, and together again. */
export function useDropdownStyles({ drop, geometry }: Pick<MenuMotion, 'drop' | 'geometry'>) {
  /** How far the card still has to open at its top and at its bottom. */
  const left = useDerivedValue(() => {
    const { menu, dropped } = geometry.get();
    const by = 1 - drop.get();
    return {
      top: (menu.y - dropped.y) * by,
      bottom: (dropped.y + dropped.height - menu.y - menu.height) * by,
    };
  });
  return {
    above: useAnimatedStyle(() => ({ transform: [{ translateY: left.get().top }] })),
    choices: useAnimatedStyle(() => ({
      opacity: clamp(drop.get() / SHOWN_FROM),
      transform: [{ translateY: left.get().top - left.get().bottom }],
    })),
    below: useAnimatedStyle(() => ({ transform: [{ translateY: -left.get().bottom }] })),
    chevron: useAnimatedStyle(() => ({ transform: [{ rotate: `${90 * drop.get()}deg` }] })),
  };
}

export type DropdownStyles = ReturnType<typeof useDropdownStyles>;
