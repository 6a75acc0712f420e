import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets, type EdgeInsets } from 'react-native-safe-area-context';

/** From this width on the safe area at the right is the strip beside a phone's cut-out, where there is room. */
const STRIP_FROM = 60;
const AXIS = 48;

/** Where the bar's buttons stand beside a cut-out: their centre line from the right, and the first one's centre. */
export function sideStrip({ right, top }: Pick<EdgeInsets, 'right' | 'top'>, window: { width: number; height: number }) {
  if (right < STRIP_FROM || top > 0) return null;
  return { axis: AXIS, first: window.height > window.width ? 194 : 144 };
}

export const useSideStrip = () => sideStrip(useSafeAreaInsets(), useWindowDimensions());
