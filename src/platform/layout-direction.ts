import { Platform, type ViewStyle } from 'react-native';

/**
 * Has the rows in a view run in a direction of their own, whatever the app's language. In a browser the starts and ends
 * that styles name do not turn with it: keep distance with gaps.
 */
export const layoutDirection = (direction: 'ltr' | 'rtl'): ViewStyle =>
  Platform.OS === 'web' ? ({ writingDirection: direction } as ViewStyle) : { direction };
