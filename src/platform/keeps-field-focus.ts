import type { ViewProps } from 'react-native';

/** For buttons of forms: pressed, they leave the text field its focus. On phones that is so by itself. */
export const keepsFieldFocus: ViewProps = {};
