/*
 * Fills the screen with a short message and one button that reloads the app. A press sets the busy
 * state, which the button shows as loading, and a failed reload clears it so that the person can
 * try again.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { CapsuleButton } from '@/controls/form/capsule-button';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { reloadApp } from './reload-app';

/** Shown when the sign-in service could not be loaded. */
export function StartupFailure() {
  const styles = useStyles();
  // The insets are added to the padding, so the content keeps its full distance from the system
  // bars.
  const insets = useSafeAreaInsets();
  const [busy, setBusy] = useState(false);

  const retry = () => {
    setBusy(true);
    // Only a rejection resets the button; after a reload that resolves it goes on showing that it
    // works.
    reloadApp().catch(() => setBusy(false));
  };

  return (
    <View style={[styles.screen, { paddingTop: insets.top + spacing.xl, paddingBottom: insets.bottom + spacing.xl }]}>
      <View style={styles.words}>
        <Text style={styles.title}>Couldn&apos;t reach Korvu</Text>
        <Text style={styles.body}>Check your connection and try again.</Text>
      </View>
      <View style={styles.action}>
        <CapsuleButton label="Try again" loading={busy} onPress={retry} />
      </View>
    </View>
  );
}

/**
 * In a window 1000 wide the action stops at 420 and is centred; in a narrow one it takes the width
 * that the padding leaves.
 */
const useStyles = createThemedStyles((colors) => ({
  screen: { flex: 1, justifyContent: 'center', gap: spacing.xl, paddingHorizontal: spacing.xl, backgroundColor: colors.background },
  words: { gap: spacing.sm },
  // In a wide window it stays a button.
  action: { alignSelf: 'center', width: '100%', maxWidth: 420 },
  title: { ...typography.title, textAlign: 'center', color: colors.foreground },
  body: { ...typography.body, textAlign: 'center', color: colors.foregroundSoft },
}));
