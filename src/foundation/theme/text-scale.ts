import { useWindowDimensions } from 'react-native';

/** How far the phone's text size may enlarge running text. */
export const PROSE_SCALE = 1.75;

/** The phone's text size as a factor, at most the given one. */
export const useTextScale = (most: number) => Math.min(useWindowDimensions().fontScale, most);
