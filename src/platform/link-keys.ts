import type { TextProps } from 'react-native';

/** What a link among words needs for the keys of a browser. */
export const linkKeys = (_open: () => void): Partial<TextProps> => ({});
