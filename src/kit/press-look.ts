import { Platform, type ColorValue, type PressableStateCallbackType } from 'react-native';

/** Android shows a press by a ripple that runs over the content. */
export const ripple = (color: ColorValue, radius?: number) =>
  Platform.OS === 'android'
    ? { android_ripple: radius === undefined ? { color, foreground: true } : { color, radius, borderless: true } }
    : undefined;

/** Whether a pressable lies on a darker ground: while it is pressed, and in browsers under the mouse. */
export const isHeld = (state: PressableStateCallbackType): boolean =>
  Platform.OS !== 'android' && (state.pressed || ('hovered' in state && state.hovered === true));

/** Text-like buttons fade while they are pressed. */
export const PRESSED_OPACITY = 0.55;
export const DISABLED_OPACITY = 0.4;
