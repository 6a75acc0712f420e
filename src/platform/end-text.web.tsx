import { StyleSheet, Text, type TextProps } from 'react-native';

import type { EndText as phone } from './end-text';

/** A browser cuts a line where it ends, so the line runs from right to left around a text with a direction of its own. */
export const EndText = (({ children, style, ...text }) => (
  <Text {...text} {...direction('rtl')} numberOfLines={1} style={[style, styles.line]}>
    <Text {...direction('auto')}>{children}</Text>
  </Text>
)) satisfies typeof phone;

const direction = (dir: string) => ({ dir }) as TextProps;

const styles = StyleSheet.create({ line: { textAlign: 'left' } });
