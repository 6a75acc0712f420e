import IconPhoto from '@tabler/icons-react-native/IconPhoto';
import { Pressable, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { tap } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { addressOf } from '@/foundation/web-address';

import { siteOf } from './classify-link';

interface Props {
  uri: string;
  /** What the picture shows. */
  alt?: string;
  onPress: () => void;
  /** Of a picture whose size is known. Any other is a line of words until it loads. */
  frame?: StyleProp<ViewStyle>;
}

/** Stands in the place of a picture that is fetched on a press alone. */
export function WaitingPicture({ uri, alt, onPress, frame }: Props) {
  const styles = useStyles();
  const address = addressOf(uri);
  const words = alt || 'Picture';
  const site = address ? `· ${siteOf(address)}` : '';
  return (
    <Pressable
      role="button"
      aria-label={`Show picture: ${words} ${site}`.trim()}
      onPress={() => {
        tap();
        onPress();
      }}
      style={({ pressed }) => [styles.ground, frame ? [styles.frame, frame] : styles.line, pressed && styles.held]}
    >
      <Icon sf="photo" fallback={IconPhoto} size={18} ink="foregroundMuted" />
      {!frame && (
        <View style={styles.words}>
          <Text numberOfLines={1} maxFontSizeMultiplier={1.4} style={[styles.text, styles.alt]}>
            {words}
          </Text>
          <Text numberOfLines={1} maxFontSizeMultiplier={1.4} style={[styles.text, styles.site]}>
            {site}
          </Text>
        </View>
      )}
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  ground: { alignItems: 'center', overflow: 'hidden', borderCurve: 'continuous', backgroundColor: colors.hover },
  frame: { justifyContent: 'center' },
  line: { flexDirection: 'row', alignSelf: 'flex-start', maxWidth: '100%', gap: 8, padding: 12, borderRadius: 10 },
  words: { flexDirection: 'row', flexShrink: 1, gap: 4 },
  text: { ...typography.footnote, color: colors.foregroundSoft },
  alt: { flexShrink: 1 },
  // Whom the press asks is read whole.
  site: { flexShrink: 0, maxWidth: '70%' },
  held: { opacity: 0.7 },
}));
