import { View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';

import { RULE_SPACE } from './layout';

/** The line between two sections of the card. */
export const WeatherRule = () => <View style={useStyles().rule} />;

const useStyles = createThemedStyles((colors) => ({
  rule: { height: 1, marginVertical: RULE_SPACE, backgroundColor: colors.hairline },
}));
