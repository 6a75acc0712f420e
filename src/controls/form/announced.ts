import { useEffect } from 'react';
import { Platform } from 'react-native';

import { sayAloud } from '@/platform/read-out';

/** Has iPhones read out a new text of a polite live region. Other systems do so by themselves. */
export function useAnnounced(text: string | undefined) {
  useEffect(() => {
    if (text && Platform.OS === 'ios') sayAloud(text);
  }, [text]);
}
