import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { useFetches } from '../fetches';
import { Picture } from '../picture';

/** Whether the picture at an address can be shown. Each new address is tried afresh. None waits for a press: that plays. */
export function useStillPicture(uri: string | undefined) {
  const [broken, setBroken] = useState<string>();
  const [mayFetch] = useFetches(uri ?? '');
  return { uri: uri === broken || !mayFetch ? undefined : uri, failed: () => setBroken(uri) };
}

export const StillPicture = ({ uri, onError }: { uri: string; onError: () => void }) => (
  <Picture uri={uri} onError={onError} style={StyleSheet.absoluteFill} />
);
