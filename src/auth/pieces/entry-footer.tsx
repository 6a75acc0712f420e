/*
 * Shows a question with an action that asks the screen to change between signing in and signing
 * up. It holds no state: the mode comes in and a press only calls `onSwitch`, so the parent has to
 * change the mode.
 */
import { Text, View } from 'react-native';

import { TextAction } from '@/controls/form/text-action';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import type { EntryMode } from './entry-mode';

/**
 * Keyed by the mode that is shown now, so the action names the other one: 'sign-in' offers "Sign
 * up".
 */
const WORDS = {
  'sign-in': { prompt: 'Don’t have an account?', action: 'Sign up' },
  'sign-up': { prompt: 'Already have an account?', action: 'Sign in' },
} as const;

/** Leads from signing in to signing up, and back. */
export function EntryFooter({
  mode,
  onSwitch,
  disabled,
}: {
  mode: EntryMode;
  onSwitch: () => void;
  disabled: boolean;
}) {
  const styles = useStyles();
  const { prompt, action } = WORDS[mode];
  return (
    <View style={styles.line}>
      <Text style={styles.prompt}>{prompt}</Text>
      <TextAction label={action} onPress={onSwitch} disabled={disabled} />
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: spacing.xs + 2 },
  prompt: { ...typography.subtitle, color: colors.foregroundMuted },
}));
