import type { PressableProps } from 'react-native';

/** Props for a pressable whose menu also opens in the browser's own ways: a right click, or the keyboard's menu key. */
export type MenuRequest = (open: () => void) => PressableProps;

/** Phones have the long press alone. */
export const menuRequest: MenuRequest = () => ({});
