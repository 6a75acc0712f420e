import { useEffect } from 'react';
import { AccessibilityInfo, Platform } from 'react-native';

/** Has iPhones read out a new text of a polite live region. Other systems do so by themselves. */
export function useAnnounced(text: string | undefined) {
  useEffect(() => {
    if (text && Platform.OS === 'ios') {
      AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
    }
  }, [text]);
}
