import { useEffect, useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { duration } from '@/foundation/motion';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { radius, size, spacing, typography } from '@/foundation/theme/tokens';
import { Layer } from '@/platform/layer';
import { systemPrompt } from '@/platform/system-prompt';

import { Fading } from './fading';

interface PromptButton {
  text: string;
  style?: 'cancel' | 'destructive';
  /** The one that the return key presses. */
  isPreferred?: boolean;
  onPress?: (value: string) => void;
}

export interface TextQuestion {
  title: string;
  message?: string;
  value: string;
  keyboard?: 'url';
  buttons: readonly PromptButton[];
}

/** `ask` shows a dialog with a text field: the system's own where there is one. The caller draws `element`. */
export function useTextPrompt() {
  const [question, setQuestion] = useState<TextQuestion | null>(null);
  const [ask] = useState(() => (next: TextQuestion) => {
    const { title, message, buttons, value, keyboard } = next;
    if (!systemPrompt) return setQuestion(next);
    const answers = buttons.map(({ onPress, ...button }) => ({ ...button, onPress: (text?: string) => onPress?.(text ?? '') }));
    systemPrompt(title, message, answers, 'plain-text', value, keyboard);
  });
  const element = question && (
    <PromptDialog
      {...question}
      onAnswer={(answer) => {
        setQuestion(null);
        answer?.();
      }}
    />
  );
  return { ask, element };
}

const SCRIM_FADE = { duration: duration.fast };

function PromptDialog({ title, message, value, keyboard, buttons, onAnswer }: TextQuestion & { onAnswer: (answer?: () => void) => void }) {
  const styles = useStyles();
  const { scheme } = useTheme();
  const { top } = useSafeAreaInsets();
  const [text, setText] = useState(value);
  const press = (button?: PromptButton) => onAnswer(() => button?.onPress?.(text));
  const cancel = () => onAnswer();

  const field = useRef<TextInput>(null);
  // Browsers can't focus it by itself: its layer is not in the page yet when it is made.
  useEffect(() => field.current?.focus(), []);

  return (
    <Layer onBack={cancel}>
      <Fading to={1} timing={SCRIM_FADE} style={styles.screen}>
        <Pressable role="button" aria-label="Cancel" tabIndex={-1} onPress={cancel} style={StyleSheet.absoluteFill} />
        <View style={[styles.card, { marginTop: top + 96 }]}>
          <Text style={styles.title}>{title}</Text>
          {message && (
            <Text role="alert" style={styles.message}>
              {message}
            </Text>
          )}
          <TextInput
            ref={field}
            value={text}
            onChangeText={setText}
            aria-label={title}
            autoFocus
            autoCapitalize="none"
            autoCorrect={false}
            inputMode={keyboard}
            returnKeyType="done"
            onSubmitEditing={() => press(buttons.find(({ isPreferred }) => isPreferred))}
            keyboardAppearance={scheme}
            style={styles.field}
          />
          <View style={styles.buttons}>
            {buttons.map((button) => (
              <Pressable
                key={button.text}
                role="button"
                hitSlop={spacing.xs}
                onPress={() => press(button)}
                style={({ pressed }) => [styles.button, pressed && styles.held]}
              >
                <Text style={[styles.label, button.isPreferred && styles.preferred, button.style === 'destructive' && styles.destructive]}>
                  {button.text}
                </Text>
              </Pressable>
            ))}
          </View>
        </View>
      </Fading>
    </Layer>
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
  message: { ...typography.footnote, color: colors.danger },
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
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: spacing.xs },
  button: {
    height: size.controlSmall,
    paddingHorizontal: spacing.md,
    justifyContent: 'center',
    borderRadius: radius.controlSmall,
    borderCurve: 'continuous',
  },
  held: { backgroundColor: colors.hover },
  label: { ...typography.label, color: colors.foreground },
  preferred: { fontWeight: '600' },
  destructive: { color: colors.danger },
}));
