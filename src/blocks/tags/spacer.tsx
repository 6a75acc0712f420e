import { View } from 'react-native';

import type { UiPartProps } from '../frame/runtime';

/** Takes the spare room of its line. */
export const UiSpacer = ({ style }: UiPartProps) => <View style={[style, { flexGrow: 1, minWidth: 8 }]} />;
