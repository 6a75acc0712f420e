/*
 * Centres a short message in a panel and, if asked, puts a button below it that opens the app's
 * settings. The text is also handed to useAnnounced, and both texts stop growing with the system's
 * font size at a shared limit.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { spacing, typography } from '@/foundation/theme/tokens';
import { links } from '@/platform/links';

import { LayerPressable } from '../menu/layer-pressable';
import { MAX_TEXT_SCALE } from '../menu/measures';

interface Props {
  message: string;
  /** With a way to the app's page in the phone's settings. */
  settings?: boolean;
  /**
   * The colours come from the caller because the grounds differ: the camera panel passes light
   * inks for its dark ground, the photos panel passes theme colours.
   */
  ink: string;
  actionInk: string;
}

/** Stands in a panel in place of what it can't show. */
export function PanelMessage({ message, settings = false, ink, actionInk }: Props) {
  useAnnounced(message);
  return (
    <View style={styles.panel}>
      <Text maxFontSizeMultiplier={MAX_TEXT_SCALE} style={[styles.message, { color: ink }]}>
        {message}
      </Text>
      {settings && (
        <LayerPressable
          role="button"
          hitSlop={12}
          onPress={() => void links.openAppSettings()}
          style={({ pressed }) => pressed && styles.pressed}
        >
          <Text maxFontSizeMultiplier={MAX_TEXT_SCALE} style={[styles.action, { color: actionInk }]}>
            Open Settings
          </Text>
        </LayerPressable>
      )}
    </View>
  );
}

/**
 * Taking all the free space is what lets the message sit in the middle.
 */
const styles = StyleSheet.create({
  panel: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.sm, paddingHorizontal: spacing.xl },
  message: { ...typography.subtitle, textAlign: 'center' },
  action: { ...typography.subtitle, fontWeight: '600' },
  pressed: { opacity: 0.5 },
});
