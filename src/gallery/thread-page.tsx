/*
 * Runs a real chat session in a small shell: a strip of buttons on top, the thread below it, and a
 * plain text field over its lower end. The session made by `useChatSession` is the one source of
 * state; the buttons, the top bar and the field all call its methods, and the page draws anew from
 * `session.chat`. Unlike the gallery's sample pages, a press here sends messages and opens stored
 * threads.
 */
import { Asset } from 'expo-asset';
import { useRef, useState } from 'react';
import { ScrollView, TextInput, View } from 'react-native';

import { PAGE, type Page } from '@/app-state/shell-geometry';
import { ChatThread, ShellTopBar } from '@/chat/thread/thread-view';
import { BACKGROUND_PRESETS } from '@/foundation/look/wallpaper';
import { createStore, useStore } from '@/foundation/store';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';
import { ChatGround } from '@/home/layers/chat-ground';
import { useChatSession } from '@/home/use-chat-session';
import type { ChatAttachment } from '@/message/message';
import { windowRectNow } from '@/platform/view-rects';
import { useThreadSummaries } from '@/thread-data/thread-summaries';

import { Choice } from './choice';

/** Room for the field. */
const DOCK = 68;
/**
 * Used twice: as the field's inner padding, and in `send` to work out where the text lies within
 * the field. Both must stay the same number, or the origin handed to the session would be off.
 */
const FIELD_PAD = spacing.lg;
const THREADS = 12;

/**
 * Made outside the component, so it is the same store on every render. The thread takes it as both
 * `page` and `heading`, and the top bar as `heading`; nothing here sets it to another page.
 */
const page = createStore<Page>(PAGE.chat);

/** What a message takes along with "Files". */
const FILES: ChatAttachment[] = [
  ...BACKGROUND_PRESETS.slice(0, 2).map(({ id, picture }) => ({
    id,
    name: `${id}.jpg`,
    type: 'image/jpeg',
    size: 240_000,
    url: Asset.fromModule(picture).uri,
  })),
  { id: 'notes', name: 'notes.md', type: 'text/markdown', size: 1536, url: 'https://example.com/notes.md' },
];
/**
 * Each name after an @ is meant to be found among the files. Pictures are called after their
 * preset's id, so `dusk.jpg` is there only while that preset is one of the first two.
 */
const ABOUT_FILES = 'Compare @dusk.jpg with @Image 2 and put what you see into @notes.md';

/** A chat with a plain field under it, which sends to the backend. It needs someone signed in. */
export default function ThreadGalleryPage() {
  const styles = useStyles();
  const session = useChatSession();
  // `key` is also the React key of the thread, so another key mounts a new `ChatThread` and drops
  // the scroll position and other state of the old one.
  const { key, threadId, temporary } = useStore(session.chat);
  const threads = useThreadSummaries() ?? [];
  const startNew = () => void session.startNewChat();
  return (
    <View style={styles.page}>
      <ScrollView horizontal style={styles.bar} contentContainerStyle={styles.threads}>
        <Choice
          label="Files"
          onPress={() => void session.send({ text: ABOUT_FILES, attachments: FILES, shown: FILES })}
        />
        {threads.slice(0, THREADS).map(({ id, title }) => (
          <Choice key={id} label={title} chosen={id === threadId} onPress={() => void session.openThread(id)} />
        ))}
      </ScrollView>
      <View style={styles.chat}>
        <ChatGround />
        <ChatThread
          key={key}
          chatKey={key}
          threadId={threadId}
          page={page}
          heading={page}
          bottomInset={DOCK}
          draftHeight={0}
          onStartNew={startNew}
        />
        <ShellTopBar
          heading={page}
          docked={false}
          temporary={temporary}
          threadId={threadId}
          onThreadRemoved={session.forgetThread}
          onOpenList={() => {}}
          onNewThread={startNew}
          onToggleTemporary={() => void session.toggleTemporary()}
        />
        <Field session={session} />
      </View>
    </View>
  );
}

function Field({ session }: { session: ReturnType<typeof useChatSession> }) {
  const styles = useStyles();
  const { foregroundMuted } = useColors();
  const [text, setText] = useState('');
  const field = useRef<TextInput>(null);

  const send = async () => {
    if (!text.trim()) return;
    // Measured before the text is cleared and the message sent, while the field still stands as
    // the user sees it. Without a mounted field there is no rect, and the message goes without an
    // origin.
    const rect = field.current && windowRectNow(field.current);
    // Shrinks the field's box to its text. With a padding of 16, a field at x 12 that is 366 wide
    // gives x 28 and width 334.
    const origin = rect && { text: { ...rect, x: rect.x + FIELD_PAD, width: rect.width - 2 * FIELD_PAD }, tiles: [] };
    // Cleared at once and not after the answer. `text` is still the old value in this call, so it
    // can be sent and, if the session returns false, put back.
    setText('');
    if (!(await session.send({ text, attachments: [], origin }))) setText(text);
  };

  return (
    <TextInput
      ref={field}
      value={text}
      onChangeText={setText}
      onSubmitEditing={() => void send()}
      submitBehavior="submit"
      placeholder="Message, or “show” for a list of replies"
      placeholderTextColor={foregroundMuted}
      aria-label="Message"
      style={styles.field}
    />
  );
}

/**
 * The field lies over the thread, so its height of 48 and the space under it have to fit into
 * `DOCK`, which the thread keeps free as its bottom inset.
 */
const useStyles = createThemedStyles((colors) => ({
  page: { flex: 1 },
  bar: { flexGrow: 0 },
  threads: { gap: spacing.xs, padding: spacing.sm },
  chat: { flex: 1, overflow: 'hidden' },
  field: {
    ...typography.body,
    position: 'absolute',
    left: spacing.md,
    right: spacing.md,
    bottom: spacing.md,
    height: 48,
    paddingHorizontal: FIELD_PAD,
    borderRadius: radius.control,
    backgroundColor: colors.secondary,
    color: colors.foreground,
  },
}));
