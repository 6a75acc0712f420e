import { Text, type TextProps } from 'react-native';

import { TEXT_CAP } from './layout';

/** One line of the weather card. */
export const CardText = (props: TextProps) => <Text numberOfLines={1} maxFontSizeMultiplier={TEXT_CAP} {...props} />;
