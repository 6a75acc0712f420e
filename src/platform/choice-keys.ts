import type { PressableProps } from 'react-native';

/** What a radio button or a checkbox needs for the keys of a browser. */
export const choiceKeys = (_: () => void): Partial<PressableProps> => ({});
