import { StyleSheet, Text } from 'react-native';

import type { MiddleText as phone } from './middle-text';
import { saidAs } from './said-as';

/** So many letters stay at the end, such as those of a file's kind. */
const END = 7;
/** Two characters that are drawn as one, or joined as Arabic letters are. */
const INSEPARABLE = /\u200d|.[\p{M}\p{EMod}]|\p{Script=Arabic}{2}/su;

/**
 * A browser cuts a line only at its end, so the last letters stand beside it. Together they read in one direction, and
 * aloud as one text.
 */
export const MiddleText = (({ children, style, ...text }) => {
  const letters = [...children];
  let cut = letters.length - END;
  while (INSEPARABLE.test(letters.slice(cut - 1, cut + 1).join(''))) cut += 1;
  if (cut <= END || cut >= letters.length) return <Text {...text} numberOfLines={1} style={style}>{children}</Text>;
  return (
    <Text {...saidAs(children)} {...text} style={[style, styles.line]}>
      <Text numberOfLines={1} style={styles.start}>
        {letters.slice(0, cut).join('')}
      </Text>
      <Text style={styles.end}>{letters.slice(cut).join('')}</Text>
    </Text>
  );
}) satisfies typeof phone;

const styles = StyleSheet.create({
  line: { display: 'flex', flexDirection: 'row', alignSelf: 'stretch', minWidth: 0 },
  start: { flexShrink: 1, minWidth: 0, flexGrow: 0, whiteSpace: 'pre' } as object,
  end: { flexShrink: 0, whiteSpace: 'pre' } as object,
});
