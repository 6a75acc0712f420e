import { Text, type TextProps } from 'react-native';

export interface FittingTextProps extends Omit<TextProps, 'children'> {
  /** The smallest size as a share of the full one. */
  least: number;
  children: string;
}

/** One line, mostly a number, that gets smaller where it would not fit. */
export const FittingText = ({ least, style, ...text }: FittingTextProps) => (
  <Text
    {...text}
    numberOfLines={1}
    adjustsFontSizeToFit
    minimumFontScale={least}
    style={[style, { fontVariant: ['tabular-nums'] }]}
  />
);
