import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { Picture } from '../picture';

/** Whether the picture at an address can be shown. Each new address is tried afresh. */
export function useStillPicture(uri: string | undefined) {
  const [broken, setBroken] = useState<string>();
  return { uri: uri === broken ? undefined : uri, failed: () => setBroken(uri) };
}

export const StillPicture = ({ uri, onError }: { uri: string; onError: () => void }) => (
  <Picture uri={uri} onError={onError} style={StyleSheet.absoluteFill} />
);
