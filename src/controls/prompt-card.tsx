/*
 * Lays a card with a title, an optional error, a text field and buttons over a scrim that fades
 * in. The caller owns the text and the answers: `field` is handed on to the input, each button
 * runs its own `onPress`, and the card never closes itself. Going back and pressing the scrim both
 * end in `onCancel`. The window's size decides whether the buttons stand under the field or beside
 * it.
 */
import { useRef } from 'react';
import { Pressable, StyleSheet, Text, TextInput, useWindowDimensions, View, type TextInputProps } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useLowWindow } from '@/foundation/low-window';
import { duration } from '@/foundation/motion';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { radius, size, spacing, typography } from '@/foundation/theme/tokens';
import { Layer } from '@/platform/layer';

import { Fading } from './fading';
import { useAnnounced } from './form/announced';

interface CardButton {
  /**
   * Also the React key, so the buttons of one card need different labels.
   */
  label: string;
  isPreferred?: boolean;
  /**
   * Colours the label only. The disabled style comes later in the list, so a disabled destructive
   * button looks muted.
   */
  isDestructive?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

interface PromptCardProps {
  title: string;
  /** What is wrong with the last answer. */
  message?: string;
  /**
   * Spread after the input's defaults, so a caller can replace `returnKeyType`, for example. The
   * style is left out because the card sets it last.
   */
  field: Omit<TextInputProps, 'style'>;
  /**
   * Drawn in this order. From three buttons on, each gets narrower side padding, and those that
   * still don't fit wrap to another row.
   */
  buttons: readonly CardButton[];
  /** A tap beside the card, and the way back. */
  onCancel: () => void;
}

const SCRIM_FADE = { duration: duration.fast };
/**
 * Both the card's greatest width and the least window width for the one-line layout.
 */
const CARD_WIDTH = 560;

/** A dialog with one text field, over the whole window. */
export function PromptCard({ title, message, field, buttons, onCancel }: PromptCardProps) {
  const styles = useStyles();
  const { colors, scheme } = useTheme();
  // Added to the card's top margin: an inset of 47 puts the card 143 points down in a tall window.
  const { top } = useSafeAreaInsets();
  const isLow = useLowWindow();
  // Both conditions count. A low window 800 wide puts field and buttons on one line; a tall one of
  // that width stacks them. A low window 500 wide stacks them too, but keeps the small top margin,
  // which depends on `isLow` alone.
  const isInLine = useWindowDimensions().width >= CARD_WIDTH && isLow;
  const input = useRef<TextInput>(null);
  useAnnounced(message, 'urgent');

  // The field takes the focus once the layer reports that it is shown. The cancelling pressable is
  // a sibling drawn before the card, so the card covers it and a press on the card's own area
  // doesn't cancel.
  return (
    <Layer onBack={onCancel} onShow={() => input.current?.focus()}>
      <Fading to={1} timing={SCRIM_FADE} style={styles.screen}>
        <Pressable role="button" aria-label="Cancel" tabIndex={-1} onPress={onCancel} style={StyleSheet.absoluteFill} />
        <View style={[styles.card, { marginTop: top + (isLow ? spacing.sm : 96) }, isInLine && styles.lowCard]}>
          <Text style={styles.title}>{title}</Text>
          {message && <Text style={styles.message}>{message}</Text>}
          <View style={isInLine ? styles.line : styles.lines}>
            <TextInput
              ref={input}
              returnKeyType="done"
              placeholderTextColor={colors.foregroundMuted}
              keyboardAppearance={scheme}
              {...field}
              style={[styles.field, isInLine && styles.lineField]}
            />
            <View style={styles.buttons}>
              {buttons.map(({ label, isPreferred, isDestructive, disabled = false, onPress }) => (
                <Pressable
                  key={label}
                  role="button"
                  aria-disabled={disabled}
                  disabled={disabled}
                  hitSlop={spacing.xs}
                  onPress={onPress}
                  style={({ pressed }) => [styles.button, buttons.length > 2 && styles.narrow, pressed && styles.held]}
                >
                  <Text
                    style={[
                      styles.label,
                      isPreferred && styles.preferred,
                      isDestructive && styles.destructive,
                      disabled && styles.disabled,
                    ]}
                  >
                    {label}
                  </Text>
                </Pressable>
              ))}
            </View>
          </View>
        </View>
      </Fading>
    </Layer>
  );
}

/**
 * `lowCard` has to name `paddingTop` again: the card's own `paddingTop` is more specific than
 * `padding` and would otherwise stay in force.
 */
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
    maxWidth: CARD_WIDTH,
    padding: spacing.lg,
    paddingTop: spacing.xl,
    gap: spacing.lg,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    borderRadius: radius.panel,
    borderCurve: 'continuous',
    backgroundColor: colors.surface,
  },
  lowCard: { padding: spacing.md, paddingTop: spacing.md, gap: spacing.sm },
  lines: { gap: spacing.lg },
  // Above the keyboard of a phone on its side there is room for one.
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  lineField: { flex: 1 },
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
    paddingHorizontal: spacing.lg,
    justifyContent: 'center',
    borderRadius: radius.controlSmall,
    borderCurve: 'continuous',
  },
  narrow: { paddingHorizontal: spacing.md },
  held: { backgroundColor: colors.hover },
  label: { ...typography.label, color: colors.foreground },
  preferred: { fontWeight: '600' },
  destructive: { color: colors.danger },
  disabled: { color: colors.foregroundMuted },
}));
