import IconX from '@tabler/icons-react-native/IconX';
import { Pressable, StyleSheet } from 'react-native';

import { Icon } from '@/foundation/icon';
import { holdTouchesHere } from '@/platform/taps';

const WIDTH = 28;
const HEIGHT = 18;
const REACH_X = 8;

interface Props {
  /** Read out by assistive technology. */
  label: string;
  onPress: () => void;
  /** How far above and below it can be touched. */
  reach?: number;
}

/** Ends a line of the composer that can be put away. It takes up less room than it can be touched in. */
export function CloseButton({ label, onPress, reach = 8 }: Props) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={() => {
        // The next line, or the composer, comes to lie there.
        holdTouchesHere();
        onPress();
      }}
      style={({ pressed }) => [
        styles.button,
        { height: HEIGHT + 2 * reach, marginVertical: -reach },
        pressed && styles.pressed,
      ]}
    >
      <Icon sf="xmark" fallback={IconX} size={12} weight="semibold" ink="foregroundMuted" />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { width: WIDTH + 2 * REACH_X, marginHorizontal: -REACH_X, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.5 },
});
