import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';
import { Pressable, Text, TextInput, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { grouped } from '@/billing/money';
import { fieldInks } from '@/controls/form/field-inks';
import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { useLowWindow } from '@/foundation/low-window';
import { useStore } from '@/foundation/store';
import { createThemedStyles, SolidGroundContext, useTextHalo, useTheme } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';
import { appState } from '@/platform/app-state';
import { MAX_PROJECT_INSTRUCTIONS, type Project } from '@/thread-data/projects';

import { instructionsDraft, type SaveStatus } from './instructions-draft';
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
  const client = useConvex();
  const [draft] = useState(() => instructionsDraft(client, project.id, project.instructions));
  const text = useStore(draft.text);
  useEffect(() => draft.show(), [draft]);
  useEffect(() => draft.follow(), [draft, project.instructions]);
  // The system may end the app there.
  useEffect(() => appState.subscribe((state) => state !== 'active' && draft.flush()), [draft]);

  const [isFocused, setIsFocused] = useState(false);
  useNoteWritingInstructions(isFocused);

  const { height } = useKeyboardLift();
  // The composer is away by then, and its room is needed.
  const leastRoom = useLowWindow() && isFocused ? KEYBOARD_GAP : bottomInset;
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
            onChangeText={draft.type}
            onFocus={() => setIsFocused(true)}
            onBlur={() => {
              setIsFocused(false);
              draft.flush();
            }}
          />
        </SolidGroundContext>
      </View>
      <View style={styles.foot}>
        <SaveLine status={useStore(draft.status)} onRetry={draft.flush} />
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

function Field({ text, ...events }: FieldProps) {
  const styles = useStyles();
  const { colors, scheme } = useTheme();
  return (
    <TextInput
      {...events}
      multiline
      value={text}
      maxLength={MAX_PROJECT_INSTRUCTIONS}
      placeholder="How should Korvu work in this project? Tone, context, what to always or never do…"
      placeholderTextColor={colors.foregroundMuted}
      aria-label="Project instructions"
      keyboardAppearance={scheme}
      {...fieldInks(colors)}
      style={styles.field}
    />
  );
}

function SaveLine({ status, onRetry }: { status: SaveStatus; onRetry: () => void }) {
  const styles = useStyles();
  const halo = useTextHalo();
  if (status.kind === 'failed') {
    const { message } = status;
    return (
      <Pressable role="button" aria-label={`Couldn’t save. ${message} Try again.`} onPress={onRetry} style={styles.status}>
        <Text numberOfLines={2} style={[styles.note, styles.danger, halo]}>
          Couldn’t save. {message} <Text style={styles.retry}>Try again</Text>
        </Text>
      </Pressable>
    );
  }
  return (
    <Text aria-live="polite" style={[styles.note, styles.status, halo]}>
      {status.kind === 'saving' ? 'Saving…' : status.kind === 'saved' ? 'Saved' : ''}
    </Text>
  );
}

function Counter({ length }: { length: number }) {
  const styles = useStyles();
  const halo = useTextHalo();
  const isFull = length >= MAX_PROJECT_INSTRUCTIONS;
  return (
    <Text style={[styles.note, styles.count, isFull && styles.danger, halo]}>
      {grouped(String(length))} / {grouped(String(MAX_PROJECT_INSTRUCTIONS))}
    </Text>
  );
}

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
