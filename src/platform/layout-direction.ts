import { Platform, type TextStyle, type ViewStyle } from 'react-native';

/**
 * Has the rows in a view run in a direction of their own, whatever the app's language. In a browser the starts and ends
 * that styles name do not turn with it: keep distance with gaps.
 */
export const layoutDirection = (direction: 'ltr' | 'rtl'): ViewStyle =>
  Platform.OS === 'web' ? ({ writingDirection: direction } as ViewStyle) : { direction };

type Side = 'left' | 'center' | 'right';

/**
 * Keeps words on one side of a view that runs in a direction, or where its lines begin, whichever way the words run
 * themselves. Phones turn the sides of texts along with their view.
 */
export function textSide(direction: 'ltr' | 'rtl', side: Side = direction === 'rtl' ? 'right' : 'left'): TextStyle['textAlign'] {
  if (side === 'center' || direction === 'ltr' || Platform.OS === 'web') return side;
  return side === 'left' ? 'right' : 'left';
}

/** For a view within words: browsers would have its letters, too, tell which way the words run. */
export const tellsNoDirection = Platform.OS === 'web' ? { dir: 'ltr' } : {};
