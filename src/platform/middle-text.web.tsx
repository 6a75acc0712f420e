import { StyleSheet, Text, View } from 'react-native';

import type { MiddleText as phone } from './middle-text';

/** So many letters stay at the end, such as those of a file's kind. */
const END = 7;

/** A browser cuts a line only at its end, so the last letters stand beside it. */
export const MiddleText = (({ children, style, ...text }) => {
  if (children.length <= 2 * END) return <Text {...text} numberOfLines={1} style={style}>{children}</Text>;
  const letters = [...children];
  return (
    <View style={styles.line}>
      <Text {...text} numberOfLines={1} style={[style, styles.start]}>
        {letters.slice(0, -END).join('')}
      </Text>
      <Text {...text} style={[style, styles.end]}>
        {letters.slice(-END).join('')}
      </Text>
    </View>
  );
}) satisfies typeof phone;

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignSelf: 'stretch', minWidth: 0 },
  start: { flexShrink: 1, minWidth: 0, flexGrow: 0, whiteSpace: 'pre' } as object,
  end: { flexShrink: 0, whiteSpace: 'pre' } as object,
});
