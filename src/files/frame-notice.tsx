/*
 * Covers a frame with a title, an optional detail and at most one button, and passes the words on
 * to be announced.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { PressableScale } from '@/controls/pressable-scale';
import { createThemedStyles } from '@/foundation/theme/theme';

/** The height of a card that has nothing but a notice to show. */
export const NOTICE_HEIGHT = 120;

/**
 * Keeps the text within a card of NOTICE_HEIGHT. At 1.3 the title's line of 20 grows to 26 and two
 * detail lines of 18 to about 47. With two gaps of 4, the margin of 6 and the button's 28 that
 * makes about 115 of the 120.
 */
const TEXT_SCALE = 1.3;

interface Props {
  title: string;
  detail?: string;
  /**
   * A haptic that is left out counts as true; only an explicit false turns it off.
   */
  action?: { label: string; onPress: () => void; haptic?: boolean };
}

/** Says in a frame's place why it shows nothing, and offers one way on. */
export function FrameNotice({ title, detail, action }: Props) {
  const styles = useStyles();
  // A missing or empty detail is dropped before joining, so the title is then announced without a
  // trailing line break.
  useAnnounced([title, detail].filter(Boolean).join('\n'));
  return (
    <View style={styles.notice}>
      <Text numberOfLines={1} maxFontSizeMultiplier={TEXT_SCALE} style={styles.title}>
        {title}
      </Text>
      {detail && (
        <Text numberOfLines={2} maxFontSizeMultiplier={TEXT_SCALE} style={styles.detail}>
          {detail}
        </Text>
      )}
      {action && (
        <PressableScale
          scaleTo={0.95}
          haptic={action.haptic ?? true}
          accessibilityLabel={action.label}
          onPress={action.onPress}
          style={styles.action}
        >
          <Text maxFontSizeMultiplier={TEXT_SCALE} style={styles.label}>
            {action.label}
          </Text>
        </PressableScale>
      )}
    </View>
  );
}

/**
 * The notice is laid over its parent and adds no height of its own, so the frame around it must
 * have one.
 */
const useStyles = createThemedStyles((colors) => ({
  notice: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    paddingHorizontal: 24,
    backgroundColor: colors.surface,
  },
  title: { fontSize: 13, lineHeight: 20, fontWeight: '500', textAlign: 'center', color: colors.foreground },
  detail: { fontSize: 12.5, lineHeight: 18, textAlign: 'center', color: colors.foregroundMuted },
  action: {
    minHeight: 28,
    marginTop: 6,
    paddingHorizontal: 12,
    justifyContent: 'center',
    borderRadius: 14,
    borderCurve: 'continuous',
    backgroundColor: colors.hover,
  },
  label: { fontSize: 12.5, fontWeight: '500', color: colors.foregroundSoft },
}));
