import type { TextProps } from 'react-native';

/** What makes words a link. The address is for browsers, which show and copy it; `open` follows it. */
export const wordLink = (_address: string | undefined, open: () => void): TextProps => ({
  onPress: open,
  // Without a taker, a long press would end as a tap.
  onLongPress: () => {},
});
