import type { PressableProps } from 'react-native';

/** Gives the props with which a pressable opens its menu. A press of its own stays possible. */
export type MenuRequest = (open: () => void) => Pick<PressableProps, 'onLongPress'>;

export const menuRequest = ((open) => ({ onLongPress: open })) satisfies MenuRequest;

/** The same for what does nothing else. */
export const onlyMenu: MenuRequest = menuRequest;
