import { Text, type TextProps } from 'react-native';

/** A line of text that keeps its end in sight: what has no room is cut from its start. */
export function EndText(props: Omit<TextProps, 'numberOfLines' | 'ellipsizeMode'>) {
  return <Text {...props} numberOfLines={1} ellipsizeMode="head" />;
}
