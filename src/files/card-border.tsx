import { View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { radius } from '@/foundation/theme/tokens';

/** The edge of a card, laid over what the card holds. */
export const CardBorder = () => <View style={useStyles().border} />;

const useStyles = createThemedStyles((colors) => ({
  border: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.card,
    borderCurve: 'continuous',
    pointerEvents: 'none',
  },
}));
