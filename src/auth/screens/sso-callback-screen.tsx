import { useEffect } from 'react';
import { View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import { goBackOr } from '../go-back';
import { AUTH_PATHS } from '../paths';

/** Where the browser's way back from a sign-in lands. It leaves at once: the sign-in ends elsewhere. */
export function SsoCallbackScreen() {
  const { background } = useColors();
  useEffect(() => goBackOr(AUTH_PATHS.signIn), []);
  return <View style={{ flex: 1, backgroundColor: background }} />;
}
