/*
 * Draws a capsule-shaped button whose label can give way to a spinner. While busy, the label stays
 * in the layout but turns transparent, and the spinner lies over it, so the capsule doesn't change
 * size. The label's style also gives the spinner its colour.
 */
import { ActivityIndicator, Pressable, Text, View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';

interface ListingButtonProps {
  /**
   * Also the accessible name, so the button keeps its name while the visible text is hidden.
   */
  label: string;
  /** Of the room for the label, in points. */
  width: number;
  busy: boolean;
  prominent?: boolean;
  onPress: () => void;
}

/** The button of a listing. It keeps its size while it works, and then ignores presses. */
export function ListingButton({ label, width, busy, prominent = false, onPress }: ListingButtonProps) {
  const styles = useStyles();
  const ink = prominent ? styles.prominentLabel : styles.label;
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={busy}
      hitSlop={7}
      onPress={() => {
        // The Pressable is not disabled while busy, so this check is what stops a second press
        // from starting the work again.
        if (!busy) onPress();
      }}
      style={({ pressed }) => [styles.capsule, prominent && styles.prominent, pressed && !busy && styles.held]}
    >
      <View style={[styles.box, { minWidth: width }]}>
        <Text numberOfLines={1} maxFontSizeMultiplier={1.4} style={[ink, busy && styles.hidden]}>
          {label}
        </Text>
        {busy && <ActivityIndicator aria-hidden size="small" color={ink.color} style={styles.spinner} />}
      </View>
    </Pressable>
  );
}

/**
 * The spinner is positioned absolutely and so adds nothing to the box's size; the box still
 * centres it over the label.
 */
const useStyles = createThemedStyles((colors) => ({
  capsule: { borderRadius: 16, paddingHorizontal: 14, paddingVertical: 6, backgroundColor: colors.hover },
  prominent: { backgroundColor: colors.primary },
  held: { opacity: 0.6 },
  box: { minHeight: 20, alignItems: 'center', justifyContent: 'center' },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600', color: colors.foreground },
  prominentLabel: { fontSize: 15, lineHeight: 20, fontWeight: '600', color: colors.primaryForeground },
  hidden: { opacity: 0 },
  spinner: { position: 'absolute' },
}));
