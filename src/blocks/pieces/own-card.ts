import type { ViewStyle } from 'react-native';

import { useColors } from '@/foundation/theme/theme';
import { radius } from '@/foundation/theme/tokens';

import { useOnSurface } from '../frame/runtime';
import { CARD_PADDING, WELL_PADDING, WELL_RADIUS } from '../measures';

/** What cards and boxes look like: a card on the reply, a well on another card. */
export function useCardLook() {
  const { card, hover } = useColors();
  const isWell = useOnSurface();
  const look: ViewStyle = {
    minWidth: 0,
    borderCurve: 'continuous',
    borderRadius: isWell ? WELL_RADIUS : radius.card,
    backgroundColor: isWell ? hover : card,
  };
  return { isWell, padding: isWell ? WELL_PADDING : CARD_PADDING, look };
}

/** The card that other parts lay under themselves. On a card they need none. */
export function useOwnCard(insets: ViewStyle): ViewStyle | undefined {
  const { isWell, look } = useCardLook();
  return isWell ? undefined : { ...look, ...insets };
}
