import type { TextStyle } from 'react-native';

/** For text fields of several lines. On phones they are as high as their text by themselves. */
export const growsWithText: TextStyle = {};
