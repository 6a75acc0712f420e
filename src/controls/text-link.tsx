/*
 * Draws a link that sits within running text. The address, as openableAddress gives it, and the
 * press handler both go to wordLink, whose props make the text pressable. The caller's style comes
 * after ownOrder and so wins where they clash.
 */
import type { ReactNode } from 'react';
import { Text, type StyleProp, type TextStyle } from 'react-native';

import { tap } from '@/foundation/haptics';
import { openableAddress, openLink } from '@/foundation/open-link';
import { ownOrder } from '@/platform/styles';
import { wordLink } from '@/platform/word-link';

interface Props {
  url: string;
  /** Opens it in another way than the phone would. */
  onPress?: () => void;
  style?: StyleProp<TextStyle>;
  children: ReactNode;
}

/** A link among words. */
export function TextLink({ url, onPress, style, children }: Props) {
  const open = () => {
    tap();
    // A handler of the caller's replaces the opening altogether, while the address still goes to
    // wordLink.
    if (onPress) onPress();
    else openLink(url);
  };
  return (
    <Text {...wordLink(openableAddress(url), open)} accessibilityRole="link" style={[ownOrder, style]}>
      {children}
    </Text>
  );
}
