/*
 * Edits the instructions of a project in one multiline field without a save button. The text and
 * its status come from `useSavedText` for the place of this project. What is typed goes back
 * through `type`, and leaving the field or pressing the retry calls `saveNow` for the same place.
 * The status is shown under the field, next to a counter once the text is long. Focus is noted in
 * a store outside the component, and the room below follows the keyboard.
 */
import { useState } from 'react';
import { Pressable, Text, TextInput, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { saveNow, useSavedText, type SaveStatus } from '@/app-state/save-as-typed';
import { useAnnounced } from '@/controls/form/announced';
import { fieldInks } from '@/controls/form/field-inks';
import { useSteadyCaret } from '@/controls/form/steady-caret';
import { grouped } from '@/foundation/grouped';
import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { useLowWindow } from '@/foundation/low-window';
import { createThemedStyles, SolidGroundContext, useTextHalo, useTheme } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';
import { MAX_PROJECT_INSTRUCTIONS, type Project } from '@/thread-data/projects';

import { instructionsOf } from './saved-instructions';
import { useNoteWritingInstructions } from './writing-instructions';

const KEYBOARD_GAP = 12;
/** From so many characters on they are counted. */
const COUNTED_FROM = MAX_PROJECT_INSTRUCTIONS - 1000;

interface Props {
  project: Project;
  /** Room for the composer. */
  bottomInset: number;
  /** From the chat's edges to its column. */
  inset: number;
}

/** What every chat of a project follows. It is saved by itself. */
export function ProjectInstructions({ project, bottomInset, inset }: Props) {
  // Importing `instructionsOf` also loads the module that registers how this kind of text is read
  // and saved.
  const place = instructionsOf(project.id);
  const { text, type, status } = useSavedText(place, project.instructions);
  const save = () => saveNow(place.at);
  const [isFocused, setIsFocused] = useState(false);
  // The note is withdrawn on unmounting too, so leaving the pane in the middle of writing doesn't
  // leave it set.
  useNoteWritingInstructions(isFocused);

  const { height } = useKeyboardLift();
  // The composer is away by then, and its room is needed.
  const leastRoom = useLowWindow() && isFocused ? KEYBOARD_GAP : bottomInset;
  // The larger of the two is taken, not their sum, as the keyboard covers the composer's room. The
  // height is subtracted, so a keyboard counts as a negative number: at -300 the padding is 12 +
  // 300 = 312, while at 0 a `leastRoom` of 90 wins over the 12.
  const room = useAnimatedStyle(() => ({ paddingBottom: Math.max(leastRoom, KEYBOARD_GAP - height.get()) }));
  const styles = useStyles();
  const halo = useTextHalo();
  return (
    <Animated.View style={[styles.pane, { paddingHorizontal: inset + spacing.lg }, room]}>
      <Text style={[styles.note, halo]}>Every chat in this project follows these.</Text>
      <View style={styles.card}>
        <SolidGroundContext value={true}>
          <Field
            text={text}
            onChangeText={type}
            onFocus={() => setIsFocused(true)}
            onBlur={() => {
              setIsFocused(false);
              save();
            }}
          />
        </SolidGroundContext>
      </View>
      <View style={styles.foot}>
        <SaveLine status={status} onRetry={save} />
        {text.length >= COUNTED_FROM && <Counter length={text.length} />}
      </View>
    </Animated.View>
  );
}

interface FieldProps {
  text: string;
  onChangeText: (text: string) => void;
  onFocus: () => void;
  onBlur: () => void;
}

/**
 * A text that is already over the limit keeps its own length as the maximum, so it can be
 * shortened but not extended. When it is 20 over and 5 characters are deleted, the maximum drops
 * to 15 over with it, until the usual limit holds again.
 */
function Field({ text, onChangeText, ...events }: FieldProps) {
  const { typed, ...caret } = useSteadyCaret(text);
  const styles = useStyles();
  const { colors, scheme } = useTheme();
  return (
    <TextInput
      {...events}
      {...caret}
      onChangeText={(next) => {
        // The caret hook hears of the new text before the parent does, and so before it returns as
        // `text`.
        typed(next);
        onChangeText(next);
      }}
      multiline
      value={text}
      // A phone would cut off what is longer, and save that.
      maxLength={Math.max(MAX_PROJECT_INSTRUCTIONS, text.length)}
      placeholder="How should Korvu work in this project? Tone, context, what to always or never do…"
      placeholderTextColor={colors.foregroundMuted}
      aria-label="Project instructions"
      keyboardAppearance={scheme}
      {...fieldInks(colors)}
      style={styles.field}
    />
  );
}

/**
 * Draws the status and has it announced. Saving is shown but not announced, and a failure is
 * announced as urgent. Only a failure can be pressed, to save again.
 */
function SaveLine({ status, onRetry }: { status: SaveStatus; onRetry: () => void }) {
  const styles = useStyles();
  const halo = useTextHalo();
  // TypeScript narrows `status` through this constant, which is what lets `status.error` be read
  // where it is true.
  const isFailed = status.step === 'failed';
  useAnnounced(isFailed ? `Couldn’t save. ${status.error}` : status.step === 'saved' ? 'Saved' : undefined, isFailed ? 'urgent' : 'calm');
  if (isFailed) {
    return (
      <Pressable role="button" aria-label={`Couldn’t save. ${status.error} Try again.`} onPress={onRetry} style={styles.status}>
        <Text numberOfLines={2} style={[styles.note, styles.danger, halo]}>
          Couldn’t save. {status.error} <Text style={styles.retry}>Try again</Text>
        </Text>
      </Pressable>
    );
  }
  // Any other step gives an empty text instead of none: it still fills the line, which keeps the
  // counter at the right.
  return (
    <Text style={[styles.note, styles.status, halo]}>
      {status.step === 'saving' ? 'Saving…' : status.step === 'saved' ? 'Saved' : ''}
    </Text>
  );
}

function Counter({ length }: { length: number }) {
  const styles = useStyles();
  const halo = useTextHalo();
  // Reaching the limit is enough, as the field takes no further characters from there.
  const isFull = length >= MAX_PROJECT_INSTRUCTIONS;
  return (
    <Text style={[styles.note, styles.count, isFull && styles.danger, halo]}>
      {grouped(String(length))} / {grouped(String(MAX_PROJECT_INSTRUCTIONS))}
    </Text>
  );
}

/**
 * `foot` is at least one line high even while it has nothing to say, so the card above doesn't
 * shrink when a message of one line appears. The digits of `count` have equal widths, which keeps
 * the counter steady while typing.
 */
const useStyles = createThemedStyles((colors) => ({
  pane: { flex: 1, gap: spacing.sm },
  note: { ...typography.footnote, color: colors.foregroundMuted },
  card: { flex: 1, overflow: 'hidden', borderRadius: radius.card, borderCurve: 'continuous', backgroundColor: colors.secondary },
  field: {
    ...typography.body,
    flex: 1,
    paddingHorizontal: 14,
    paddingVertical: 12,
    textAlignVertical: 'top',
    color: colors.foreground,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  foot: {
    minHeight: typography.footnote.lineHeight,
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: spacing.md,
  },
  status: { flex: 1 },
  retry: { fontWeight: '600', textDecorationLine: 'underline' },
  count: { fontVariant: ['tabular-nums'] },
  danger: { color: colors.danger },
}));
