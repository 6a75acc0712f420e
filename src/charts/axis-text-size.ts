import { useWindowDimensions } from 'react-native';

import { clamp } from '@/foundation/clamp';

const SIZE = 11;

/** Of the texts around a plot: it follows the phone's text size as far as there is room. */
export const useAxisTextSize = () => SIZE * clamp(useWindowDimensions().fontScale, 0.9, 1.3);
