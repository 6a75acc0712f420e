import { useEffect, useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { duration } from '@/foundation/motion';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { radius, size, spacing, typography } from '@/foundation/theme/tokens';
import { Layer } from '@/platform/layer';

import { Fading } from './fading';

export interface NameRequest {
  title: string;
  placeholder: string;
  initialValue: string;
  confirmLabel: string;
  /** Only another name can be saved. */
  mustChange: boolean;
  maxLength?: number;
  onSubmit: (name: string) => void;
}

/** `ask` shows a dialog for a name. The caller draws `element`. */
export function useNamePrompt() {
  const [request, setRequest] = useState<NameRequest | null>(null);
  const close = () => setRequest(null);
  const element = request && (
    <NameDialog
      {...request}
      onCancel={close}
      onSubmit={(name) => {
        close();
        request.onSubmit(name);
      }}
    />
  );
  return { ask: setRequest, element };
}

const SCRIM_FADE = { duration: duration.fast };

function NameDialog(props: NameRequest & { onCancel: () => void }) {
  const { title, placeholder, initialValue, confirmLabel, mustChange, maxLength, onSubmit, onCancel } = props;
  const styles = useStyles();
  const { colors, scheme } = useTheme();
  const { top } = useSafeAreaInsets();
  const [text, setText] = useState(initialValue);
  const name = text.trim();
  const isValid = name !== '' && !(mustChange && name === initialValue.trim());
  const save = () => {
    if (isValid) onSubmit(name);
  };

  const field = useRef<TextInput>(null);
  // Browsers can't focus it by itself: its layer is not in the page yet when it is made.
  useEffect(() => field.current?.focus(), []);

  return (
    <Layer onBack={onCancel}>
      <Fading to={1} timing={SCRIM_FADE} style={styles.screen}>
        <Pressable role="button" aria-label="Cancel" tabIndex={-1} onPress={onCancel} style={StyleSheet.absoluteFill} />
        <View style={[styles.card, { marginTop: top + 96 }]}>
          <Text style={styles.title}>{title}</Text>
          <TextInput
            ref={field}
            value={text}
            onChangeText={setText}
            placeholder={placeholder}
            placeholderTextColor={colors.foregroundMuted}
            aria-label={placeholder}
            autoFocus
            selectTextOnFocus
            returnKeyType="done"
            onSubmitEditing={save}
            maxLength={maxLength}
            keyboardAppearance={scheme}
            style={styles.field}
          />
          <View style={styles.buttons}>
            <DialogButton label="Cancel" onPress={onCancel} />
            <DialogButton label={confirmLabel} disabled={!isValid} onPress={save} />
          </View>
        </View>
      </Fading>
    </Layer>
  );
}

function DialogButton({ label, disabled = false, onPress }: { label: string; disabled?: boolean; onPress: () => void }) {
  const styles = useStyles();
  return (
    <Pressable
      role="button"
      aria-disabled={disabled}
      disabled={disabled}
      hitSlop={spacing.xs}
      onPress={onPress}
      style={({ pressed }) => [styles.button, pressed && styles.held]}
    >
      <Text style={[styles.label, disabled && styles.disabled]}>{label}</Text>
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  screen: {
    ...StyleSheet.absoluteFill,
    paddingHorizontal: spacing.xl,
    alignItems: 'center',
    backgroundColor: colors.scrim,
  },
  card: {
    width: '100%',
    // In a wide window it stays together, as menus do.
    maxWidth: 560,
    padding: spacing.lg,
    paddingTop: spacing.xl,
    gap: spacing.lg,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    borderRadius: radius.panel,
    borderCurve: 'continuous',
    backgroundColor: colors.surface,
  },
  title: { ...typography.headline, color: colors.foreground },
  field: {
    ...typography.body,
    lineHeight: undefined,
    height: size.control - spacing.sm,
    paddingHorizontal: spacing.lg,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.input,
    borderRadius: radius.card,
    backgroundColor: colors.background,
    color: colors.foreground,
  },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.xs },
  button: {
    height: size.controlSmall,
    paddingHorizontal: spacing.lg,
    justifyContent: 'center',
    borderRadius: radius.controlSmall,
  },
  held: { backgroundColor: colors.hover },
  label: { ...typography.label, color: colors.foreground },
  disabled: { color: colors.foregroundMuted },
}));
