/*
 * Draws the field for a comment, with mentions, formatting, a preview and a send button. The words
 * live in the begun-words store under place.at, so a draft outlives the component, while the
 * selection and the choice of view are kept here. Typing goes through type; quotes, mentions and
 * formats go through write, which also has the caret placed after the next layout. Posting ends
 * the draft only after send has answered true.
 */
import IconArrowUp from '@tabler/icons-react-native/IconArrowUp';
import IconArrowsDiagonal from '@tabler/icons-react-native/IconArrowsDiagonal';
import IconArrowsDiagonalMinimize2 from '@tabler/icons-react-native/IconArrowsDiagonalMinimize2';
import { useImperativeHandle, useLayoutEffect, useRef, useState, type Ref } from 'react';
import { ActivityIndicator, Pressable, ScrollView, Text, TextInput, useWindowDimensions, View, type TextInputKeyPressEvent } from 'react-native';

import { endWords, useWords, wordsAt, writeWords, type Place } from '@/app-state/begun-words';
import { fieldInks } from '@/controls/form/field-inks';
import { GlassSurface } from '@/controls/glass-surface';
import { IconButton } from '@/controls/icon-button';
import { caretAfterEdit } from '@/foundation/caret-after-edit';
import { whileHere } from '@/foundation/forget-user';
import { Icon } from '@/foundation/icon';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { realKeyboard } from '@/platform/real-keyboard';
import { placeCaret } from '@/platform/small-differences';
import { growsWithText } from '@/platform/styles';

import type { Actor } from '../records/actor';
import type { MessageRecord } from '../records/message-record';
import { collapsed, insertAround, LONGEST_COMMENT, mention, peopleFor, quote, type Written } from './draft-text';
import { FormatStrip } from './format-strip';
import { PullProse } from './pull-prose';

/**
 * Lets the parent put a quoted message into the draft without knowing the text or the caret.
 */
export interface ComposerHandle {
  quote: (message: MessageRecord) => void;
}

interface Props {
  ref?: Ref<ComposerHandle>;
  place: Place;
  label: string;
  /** Who may be mentioned. */
  people: readonly Actor[];
  /** Nothing can be sent now. */
  busy: boolean;
  /**
   * While this is true the field can't be edited, so the words on their way stay the ones shown.
   */
  sending: boolean;
  /** Answers whether it was posted. */
  send: (text: string) => Promise<boolean>;
}

const TALLEST_FIELD = 108;
/**
 * The opened editor and the preview take 24 percent of the window's height, at most 238. A window
 * of 812 gives 194, and from 992 on it stays at 238.
 */
const EDITOR = { most: 238, ofWindow: 0.24 };

/** Writes a comment in the host's Markdown. */
export function CommentComposer({ ref, place, label, people, busy, sending, send }: Props) {
  const styles = useStyles();
  const { colors, scheme } = useTheme();
  const text = useWords(place.at)?.text ?? '';
  // A draft found again starts with the caret at its end, as no selection has been reported yet.
  const [selection, setSelection] = useState(() => collapsed(text.length));
  const [isExpanded, setIsExpanded] = useState(false);
  const [isPreview, setIsPreview] = useState(false);
  // The field stays mounted during the preview and is hidden by style alone, so this ref keeps
  // pointing to it.
  const field = useRef<TextInput>(null);
  // Where the caret has to go after the next layout, or undefined when nothing waits. A ref,
  // because setting it needs no drawing of its own.
  const caret = useRef<number>(undefined);
  const editorHeight = Math.floor(Math.min(EDITOR.most, EDITOR.ofWindow * useWindowDimensions().height));

  const change = (next: string) => writeWords(place, { text: next });
  /** Dictation, suggestions and input methods change the words without a word about the selection. */
  const type = (next: string) => {
    change(next);
    // Worked out from the words before and after the change and from the old caret. With a stale
    // one, peopleFor would look for a name in the wrong place. A selection event, where one
    // follows, replaces this value.
    setSelection((before) => collapsed(caretAfterEdit(text, next, before.end)));
  };
  const write = (written: Written) => {
    change(written.text);
    // The field is hidden in the preview, and it has to be seen again before it can take the
    // focus.
    setIsPreview(false);
    setSelection(collapsed(written.caret));
    caret.current = written.caret;
  };
  // The caret can go to its place only once the field holds the words around it.
  useLayoutEffect(() => {
    // Without a dependency list this runs after each render, but it does nothing unless write has
    // left a caret. Clearing it below keeps later renders from taking the focus again.
    if (caret.current === undefined || !field.current) return;
    field.current.focus();
    placeCaret(field.current, caret.current);
    caret.current = undefined;
  });
  // Made anew with each render, so that a quote goes into the present words and not into those of
  // an earlier render.
  useImperativeHandle(ref, () => ({ quote: (message) => write(quote(text, message)) }));

  // Length counts UTF-16 units, so one emoji can count as two or more.
  const isTooLong = text.length > LONGEST_COMMENT;
  const canSend = text.trim() !== '' && !busy && !sending && !isTooLong;
  const post = async () => {
    // A refused posting ends here, with the words and the view untouched, so that it can be tried
    // again.
    if (!(await whileHere(send(text)))) return;
    // The sheet may have gone meanwhile, and another one come.
    if (wordsAt(place.at)?.text === text) endWords(place.at);
    setSelection(collapsed(0));
    setIsPreview(false);
    setIsExpanded(false);
  };
  // Empty during the preview, which takes away the format strip's names and the choice by key
  // alike.
  const suggested = isPreview ? [] : peopleFor(text, selection, people);
  const takeKey = (event: TextInputKeyPressEvent) => {
    // By key only the first name offered can be taken; the others need a press in the strip.
    const [person] = suggested;
    // Asked before the names, so the keys for sending post even while a name is offered. They are
    // also used up when nothing can be sent.
    if (realKeyboard.asksToSendLines(event)) {
      if (canSend) void post();
    } else if (person && realKeyboard.listKey(event) === 'choose') {
      write(mention(text, selection, person));
    } else return;
    // Only a key that was used comes here. Without this, Enter would take the name and begin a new
    // line as well.
    event.preventDefault();
  };

  return (
    <GlassSurface radius={25} style={styles.composer}>
      {isExpanded && (
        <View role="tablist" style={styles.tabs}>
          <Tab label="Write" chosen={!isPreview} onPress={() => setIsPreview(false)} />
          <Tab label="Preview" chosen={isPreview} onPress={() => setIsPreview(true)} />
        </View>
      )}
      {isPreview && (
        <ScrollView scrollsChildToFocus={false} style={{ height: editorHeight }} contentContainerStyle={styles.preview}>
          {text.trim() ? <PullProse text={text} /> : <Text style={styles.nothing}>Nothing to preview.</Text>}
        </ScrollView>
      )}
      {!isPreview && (suggested.length > 0 || isExpanded) && (
        <FormatStrip
          people={suggested}
          disabled={sending}
          onMention={(person) => write(mention(text, selection, person))}
          onFormat={(before, after) => write(insertAround(text, selection, before, after))}
        />
      )}
      {isTooLong && <Text style={styles.warning}>Shorten this message to 65,536 characters.</Text>}
      <View style={styles.bar}>
        <IconButton
          icon={isExpanded ? COLLAPSE : EXPAND}
          label={isExpanded ? 'Collapse editor' : 'Expand editor'}
          onPress={() => {
            // Needed when collapsing: the tabs that lead out of the preview are drawn only while
            // the editor is expanded.
            setIsPreview(false);
            setIsExpanded(!isExpanded);
          }}
        />
        <TextInput
          ref={field}
          multiline
          value={text}
          onChangeText={type}
          onKeyPress={takeKey}
          onSelectionChange={({ nativeEvent }) => setSelection(nativeEvent.selection)}
          editable={!sending}
          placeholder={label}
          placeholderTextColor={colors.foregroundMuted}
          aria-label={label}
          keyboardAppearance={scheme}
          {...fieldInks(colors)}
          style={[
            styles.field,
            isExpanded ? { height: editorHeight } : [styles.short, growsWithText],
            isPreview && styles.hidden,
          ]}
        />
        {isPreview && <View style={styles.space} />}
        <Pressable
          role="button"
          aria-label="Send"
          aria-disabled={!canSend}
          aria-busy={sending}
          disabled={!canSend}
          hitSlop={4}
          onPress={() => void post()}
          style={[styles.send, canSend && styles.ready]}
        >
          {sending ? (
            <ActivityIndicator aria-hidden size="small" color={colors.foregroundMuted} />
          ) : (
            <Icon
              sf="arrow.up"
              fallback={IconArrowUp}
              size={19}
              weight="semibold"
              ink={canSend ? 'primaryForeground' : 'foregroundMuted'}
            />
          )}
        </Pressable>
      </View>
    </GlassSurface>
  );
}

/**
 * Both constants stand below the component that uses them. That works because they are read when
 * it renders, after the module has run to its end.
 */
const EXPAND = { sf: 'arrow.up.left.and.arrow.down.right', fallback: IconArrowsDiagonal } as const;
const COLLAPSE = { sf: 'arrow.down.right.and.arrow.up.left', fallback: IconArrowsDiagonalMinimize2 } as const;

function Tab({ label, chosen, onPress }: { label: string; chosen: boolean; onPress: () => void }) {
  const styles = useStyles();
  return (
    <Pressable role="tab" aria-selected={chosen} hitSlop={8} onPress={onPress}>
      <Text style={[styles.tab, chosen && styles.chosen]}>{label}</Text>
    </Pressable>
  );
}

/**
 * While the field is hidden, space fills the bar in its stead and keeps the send button at the far
 * end.
 */
const useStyles = createThemedStyles((colors) => ({
  composer: { marginHorizontal: 12, padding: 6, gap: 6 },
  tabs: { flexDirection: 'row', gap: 18, paddingHorizontal: 12, paddingTop: 8 },
  tab: { ...typography.label, color: colors.foregroundMuted },
  chosen: { color: colors.foreground },
  preview: { padding: 12 },
  nothing: { ...typography.subtitle, color: colors.foregroundMuted },
  warning: { ...typography.footnote, color: colors.danger, paddingHorizontal: 12 },
  bar: { flexDirection: 'row', alignItems: 'flex-end', gap: 4 },
  field: {
    flex: 1,
    minWidth: 0,
    paddingHorizontal: 4,
    paddingVertical: 8,
    fontSize: 16,
    lineHeight: 21,
    color: colors.foreground,
    textAlignVertical: 'top',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  short: { maxHeight: TALLEST_FIELD },
  hidden: { display: 'none' },
  space: { flex: 1 },
  send: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.secondary,
  },
  ready: { backgroundColor: colors.primary },
}));
