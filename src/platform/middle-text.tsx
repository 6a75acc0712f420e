import { Text, type TextProps } from 'react-native';

interface MiddleTextProps extends Omit<TextProps, 'children' | 'numberOfLines' | 'ellipsizeMode'> {
  children: string;
}

/** A line of text that keeps both its ends: what has no room is cut from its middle. */
export const MiddleText = (props: MiddleTextProps) => <Text {...props} numberOfLines={1} ellipsizeMode="middle" />;
