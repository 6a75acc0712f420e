import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { MESSAGE_IN, MESSAGE_OUT, REFLOW } from '@/controls/form/message-motion';
import { SubmitButton } from '@/controls/form/submit-button';
import { TextAction } from '@/controls/form/text-action';
import { TextField } from '@/controls/form/text-field';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { normalizeRecoveryCode, RECOVERY_CODE_LENGTH } from './recovery-key';
import { UNLOCK } from './unlock-words';
import type { Unlock } from './use-unlock';

interface StepProps {
  unlock: Unlock;
}

/** Takes the password of a locked thread, or its recovery key. */
export const UnlockForm = ({ unlock }: StepProps) =>
  unlock.step === 'password' ? <PasswordStep unlock={unlock} /> : <RecoveryStep unlock={unlock} />;

function PasswordStep({ unlock }: StepProps) {
  const { busy, progress, error, clearError, go, withPassword } = unlock;
  const { scheme } = useTheme();
  const [password, setPassword] = useState('');
  const submit = () => withPassword(password);
  return (
    <View style={styles.form}>
      <TextField
        secure
        value={password}
        onChangeText={(text) => {
          setPassword(text);
          clearError();
        }}
        placeholder={UNLOCK.password}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="current-password"
        returnKeyType="go"
        keyboardAppearance={scheme}
        readOnly={busy}
        error={error ?? undefined}
        onSubmitEditing={submit}
      />
      <SubmitButton label={UNLOCK.action} loading={busy} onPress={submit} />
      {busy && <Waiting progress={progress} />}
      <OtherWay label={UNLOCK.toKey} disabled={busy} onPress={() => go('recovery')} />
    </View>
  );
}

function RecoveryStep({ unlock }: StepProps) {
  const { busy, error, clearError, go, withRecoveryKey } = unlock;
  const { scheme } = useTheme();
  const [typed, setTyped] = useState('');
  const { length } = normalizeRecoveryCode(typed);
  const isPartial = length > 0 && length !== RECOVERY_CODE_LENGTH;
  const submit = () => withRecoveryKey(typed);
  return (
    <View style={styles.form}>
      <TextField
        value={typed}
        onChangeText={(text) => {
          setTyped(text);
          clearError();
        }}
        placeholder={UNLOCK.recoveryPlaceholder}
        accessibilityLabel={UNLOCK.recoveryKey}
        autoCapitalize="characters"
        autoCorrect={false}
        autoComplete="off"
        spellCheck={false}
        returnKeyType="go"
        keyboardAppearance={scheme}
        readOnly={busy}
        error={error ?? undefined}
        hint={isPartial ? `${length} of ${RECOVERY_CODE_LENGTH} characters.` : UNLOCK.recoveryHint}
        onSubmitEditing={submit}
      />
      <SubmitButton label={UNLOCK.action} loading={busy} onPress={submit} />
      <OtherWay label={UNLOCK.toPassword} disabled={busy} onPress={() => go('password')} />
    </View>
  );
}

const OtherWay = (action: { label: string; disabled: boolean; onPress: () => void }) => (
  <Animated.View layout={REFLOW} style={styles.other}>
    <TextAction tone="muted" {...action} />
  </Animated.View>
);

/** The password is turned into a key slowly on purpose, so that nobody can try many. */
function Waiting({ progress }: { progress: number }) {
  const words = useWords();
  return (
    <Animated.View entering={MESSAGE_IN} exiting={MESSAGE_OUT} style={styles.waiting}>
      <Text style={words.working}>{`${UNLOCK.working} ${Math.round(progress * 100)}%`}</Text>
      <Text style={words.wait}>{UNLOCK.wait}</Text>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  form: { alignSelf: 'stretch', gap: spacing.md },
  other: { alignItems: 'center', marginTop: spacing.xs },
  waiting: { alignItems: 'center', gap: 2 },
});

const useWords = createThemedStyles((colors) => ({
  working: { ...typography.label, fontVariant: ['tabular-nums'], textAlign: 'center', color: colors.foreground },
  wait: { ...typography.footnote, textAlign: 'center', color: colors.foregroundMuted },
}));
