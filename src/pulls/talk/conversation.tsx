/*
 * Draws the sheet with all that was said about a pull request or, given a thread, with that thread
 * alone. Entries become rows through talkRows, and Row chooses how to draw commits, threads and
 * messages. New words go from the composer through send to pull.run, and a posted one has the list
 * stick to its end. The whole conversation stays unseen until its last row has been laid out,
 * while a thread shows at once.
 */
import IconGitCommit from '@tabler/icons-react-native/IconGitCommit';
import { useMemo, useRef, useState, type ReactNode } from 'react';
import { FlatList, Pressable, Text, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { endWords, fieldOf, useWords } from '@/app-state/begun-words';
import { agreesTo } from '@/controls/agrees-to';
import { Fading } from '@/controls/fading';
import { Notice } from '@/controls/notice';
import { NativeSheet } from '@/controls/sheet/native-sheet';
import { Icon } from '@/foundation/icon';
import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { duration } from '@/foundation/motion';
import { openLink } from '@/foundation/open-link';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { useTask } from '@/foundation/use-task';
import { useToday } from '@/foundation/use-today';
import { ImageViewerHost } from '@/media/viewer/image-viewer-host';
import { PageSheet } from '@/platform/page-sheet';
import { RefreshControl } from '@/platform/refresh-control';

import type { CommitRecord } from '../records/activity';
import { placeFields, prCalls } from '../records/calls';
import type { PullDetail } from '../records/detail';
import type { ReviewThread } from '../records/review-thread';
import { participants } from '../state/conversation';
import type { PullState } from '../state/use-pull';
import { CommentComposer, type ComposerHandle } from './comment-composer';
import { Message } from './message';
import { dayWords } from './moments';
import { followEnd } from './stick-to-end';
import { entriesOf, talkRows, type TalkRow } from './talk-rows';

/** What a list draws ahead of what is seen, and at once: while it comes all of it, else only what is near. */
const COMING = { windowSize: 1000, maxToRenderPerBatch: 60, updateCellsBatchingPeriod: 0 };
/**
 * windowSize is counted in heights of the list: the part in view and about three more on either
 * side.
 */
const RESTING = { windowSize: 7, maxToRenderPerBatch: 10, updateCellsBatchingPeriod: 50 };
const SIGN = { duration: duration.fast };

interface Props {
  visible: boolean;
  pull: PullState;
  detail: PullDetail;
  /** Only this thread. */
  thread?: ReviewThread;
  /** Opens a thread of the whole conversation. */
  open?: (thread: ReviewThread) => void;
  onClose: () => void;
  /** Lies over this sheet, within it. */
  children?: ReactNode;
}

/** What is said about a pull request, or in one of its threads, with a field to say more. */
export function Conversation({ visible, pull, detail, thread, open, onClose, children }: Props) {
  const styles = useStyles();
  const { foregroundMuted } = useColors();
  const { bottom } = useSafeAreaInsets();
  const { height } = useKeyboardLift();
  // The lift is negative while the keyboard is up. The larger of the two counts, not their sum,
  // since the keyboard covers the safe area: with a bottom of 34 the padding is 42 at rest, and
  // 308 at a lift of -300.
  const foot = useAnimatedStyle(() => ({ paddingBottom: Math.max(bottom, -height.get()) + 8 }));
  // The key holds the pull request and the thread, so each thread has its own draft. Without a
  // thread JSON writes null in its place, which keeps the general comment apart from the replies.
  const place = { at: fieldOf('comment', JSON.stringify([placeFields(pull.ref), thread?.id])) };
  // Blanks alone are no draft, so closing over them asks nothing.
  const isDirty = Boolean(useWords(place.at)?.text.trim());
  const { busy: isSending, run } = useTask();
  const composer = useRef<ComposerHandle>(null);
  // Made once, in the initialiser of the state, so that handlers, attach and stick belong to the
  // same follower in every render. Whether there is a thread is read on the first render only, so
  // another thread needs a newly mounted Conversation.
  const [{ handlers, attach, stick }] = useState(() => followEnd<TalkRow>(!thread));

  const { activity, discussionError, pending } = pull;
  const mayWrite = thread ? detail.allowed.reply : detail.allowed.comment;
  // Until the activity has been read the rows are empty, and the notice for an empty list gets no
  // text, so it doesn't claim that there are no comments.
  const rows = useMemo(() => talkRows(thread ? entriesOf(thread) : (activity?.entries ?? [])), [thread, activity]);
  // Taken from the whole activity even within a thread, so people from the rest of the
  // conversation can be mentioned there.
  const people = useMemo(() => participants(detail.author, activity?.entries ?? []), [detail.author, activity]);
  // It rests at its end, to which it is drawn from its first row on. Nobody wants to see it run past.
  const [isAtEnd, setAtEnd] = useState(thread !== undefined);
  // An empty list has no last row whose layout could end this state, so it must not count as
  // coming, or it would stay unseen.
  const isComing = !isAtEnd && rows.length > 0;
  // A thread leads to its first message on the host. Without a thread, or without such an address,
  // the page of the pull request is used.
  const hostAddress = thread?.messages[0]?.url ?? detail.url;

  // The swipes of the sheet hang on the same condition as the question below: they are off while
  // there is a draft to ask about. Change both together, or a swipe could meet the question
  // halfway.
  const close = async () => {
    // A comment on its way stays written down until it has been posted.
    if (isDirty && !isSending) {
      // Without consent both the sheet and the draft stay as they are.
      if (!(await agreesTo('Discard', 'Discard this draft?', undefined, { cancel: 'Keep editing' }))) return;
      endWords(place.at);
    }
    onClose();
  };

  // Given to the composer, which empties its field only on true. A reply also hands its thread to
  // pull.run; a general comment has none to hand on.
  const send = async (text: string) => {
    const isPosted = await run(() =>
      thread
        ? pull.run(prCalls.reply(pull.ref, thread.id, text), 'Couldn’t post reply', thread)
        : pull.run(prCalls.comment(pull.ref, text), 'Couldn’t post comment'),
    );
    if (isPosted) stick();
    // Anything but a plain true counts as not posted, and the draft is kept.
    return isPosted === true;
  };

  // Made anew with each render, so the list draws its rows again when pull or the right to write
  // changes. Only the first row is told of the thread. The last row reports its layout while the
  // list is coming, and that makes the list visible.
  const drawRow = ({ item: row, index }: { item: TalkRow; index: number }) => (
    <Row
      row={row}
      pull={pull}
      detail={detail}
      thread={index === 0 ? thread : undefined}
      open={open}
      quote={mayWrite && !isSending ? (message) => composer.current?.quote(message) : undefined}
      onLayout={isComing && index === rows.length - 1 ? () => setAtEnd(true) : undefined}
    />
  );

  // The composer stays for a draft even where writing isn't allowed, so the words don't vanish;
  // busy then keeps them from being sent. The pull-down spinner is held back while an action is
  // pending, as that has its own signs.
  return (
    <PageSheet visible={visible} swipes={!isDirty || isSending} onClose={close}>
      <NativeSheet
        title={thread ? 'Thread' : 'Comments'}
        detail={`${detail.repository} #${detail.number}`}
        actions={[]}
        onClose={close}
      >
        {discussionError ? <Notice text={pull.refreshing ? undefined : discussionError} retry={pull.refresh} /> : null}
        {thread && detail.allowed.resolve && thread.canResolve && <ResolveButton pull={pull} thread={thread} />}
        <FlatList
          {...handlers}
          ref={attach}
          data={rows}
          keyExtractor={keyOf}
          renderItem={drawRow}
          {...(isComing ? COMING : RESTING)}
          scrollEventThrottle={16}
          scrollsChildToFocus={false}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode="interactive"
          refreshControl={
            <RefreshControl
              refreshing={pull.refreshing && !pending}
              onRefresh={pull.refresh}
              tintColor={foregroundMuted}
            />
          }
          style={[styles.list, isComing && styles.unseen]}
          contentContainerStyle={styles.content}
          ListEmptyComponent={discussionError ? null : <Notice text={activity && 'No comments yet.'} />}
          // Within the footer the room counts as content, to whose end the list goes.
          ListFooterComponentStyle={styles.end}
          ListFooterComponent={<Further pull={pull} thread={thread} address={hostAddress} />}
        />
        {isComing && (
          <Fading to={1} timing={SIGN} delay={400} style={styles.coming}>
            <Notice />
          </Fading>
        )}
        <Animated.View style={foot}>
          {(mayWrite || isDirty) && (
            <CommentComposer
              ref={composer}
              place={place}
              label={thread ? 'Reply in thread' : `Comment on #${detail.number}`}
              people={people}
              busy={pending !== '' || !mayWrite}
              sending={isSending}
              send={send}
            />
          )}
        </Animated.View>
      </NativeSheet>
      <ImageViewerHost />
      {children}
    </PageSheet>
  );
}

/**
 * These ids serve as React keys, so they have to differ within one list.
 */
const keyOf = ({ entry }: TalkRow) => entry.id;

type RowProps = Pick<Props, 'pull' | 'detail' | 'thread' | 'open'> & {
  row: TalkRow;
  /**
   * Missing where nothing can be quoted: without the right to write, or while a comment is on its
   * way.
   */
  quote?: ComposerHandle['quote'];
  onLayout?: () => void;
};

/**
 * A thread stands in the conversation as its first message, so its entry must hold at least one.
 * Pressing through to the thread is offered only where open is given, which Comments does for the
 * whole conversation and not for a thread's own sheet. A message without a body can't be quoted.
 */
function Row({ row: { entry, newDay, grouped }, pull, detail, thread, open, quote, onLayout }: RowProps) {
  return (
    <View onLayout={onLayout}>
      {newDay && <DayLine moment={entry.at} />}
      {entry.kind === 'commits' ? (
        <Commits commits={entry.commits} />
      ) : entry.kind === 'thread' ? (
        <Message
          message={entry.thread.messages[0]!}
          grouped={false}
          pull={pull}
          detail={detail}
          thread={entry.thread}
          onThread={open && (() => open(entry.thread))}
        />
      ) : (
        <Message
          message={entry.message}
          grouped={grouped}
          pull={pull}
          detail={detail}
          thread={thread}
          quote={quote && entry.message.body ? () => quote(entry.message) : undefined}
        />
      )}
    </View>
  );
}

/**
 * The words depend on the current day as well as on the moment, so today is read here and not in
 * each row.
 */
function DayLine({ moment }: { moment: number }) {
  const styles = useStyles();
  const today = useToday();
  return (
    <View style={styles.day}>
      <View style={styles.rule} />
      <Text style={styles.small}>{dayWords(moment, today)}</Text>
      <View style={styles.rule} />
    </View>
  );
}

function Commits({ commits }: { commits: readonly CommitRecord[] }) {
  const styles = useStyles();
  // One commit goes by its title, several by their number. The short id is that of the last one
  // either way: three commits give "3 commits" and seven characters of the third id. The list must
  // not be empty.
  const words = commits.length === 1 ? commits[0]!.title : `${commits.length} commits`;
  return (
    <View style={styles.commits}>
      <Icon sf="point.topleft.down.to.point.bottomright.curvepath" fallback={IconGitCommit} size={16} ink="foregroundMuted" />
      <Text style={[styles.small, styles.commitWords]}>
        {words} · {commits.at(-1)!.id.slice(0, 7)}
      </Text>
    </View>
  );
}

/**
 * Asks for the opposite of the present state, so one button both resolves and reopens. It is off
 * while anything is pending for this pull request, not just its own call.
 */
function ResolveButton({ pull, thread: { id, resolved } }: { pull: PullState; thread: ReviewThread }) {
  const styles = useStyles();
  const isBusy = pull.pending !== '';
  return (
    <Pressable
      role="button"
      aria-disabled={isBusy}
      disabled={isBusy}
      onPress={() => void pull.run(prCalls.resolve(pull.ref, id, !resolved), 'Couldn’t update the thread')}
      style={styles.button}
    >
      <Text style={[styles.word, isBusy && styles.off]}>{resolved ? 'Reopen thread' : 'Resolve thread'}</Text>
    </Pressable>
  );
}

/** Stands where not all has been read. */
function Further({ pull, thread, address }: { pull: PullState; thread?: ReviewThread; address: string }) {
  const styles = useStyles();
  const isBusy = pull.pending !== '';
  // A cursor means that the rest can be read here, so loading goes before the link to the host.
  // Any pending action blocks the button, but only the loading of replies changes its words.
  if (thread?.cursor) {
    return (
      <Pressable role="button" aria-disabled={isBusy} disabled={isBusy} onPress={() => void pull.more(thread)} style={styles.button}>
        <Text style={[styles.word, isBusy && styles.off]}>{pull.pending === 'replies' ? 'Loading…' : 'Load more replies'}</Text>
      </Pressable>
    );
  }
  // Without a cursor, a thread needs the link unless its more is 0, and the whole conversation
  // only when its activity was truncated. Before the activity has been read there is no link.
  if (thread ? thread.more === 0 : !pull.activity?.truncated) return null;
  return (
    <Pressable role="link" disabled={!address} onPress={() => openLink(address)} style={styles.button}>
      <Text style={styles.small}>More comments on the host ↗</Text>
    </Pressable>
  );
}

/**
 * unseen works by opacity because the rows still have to be laid out: with display none the last
 * row wouldn't report a layout that counts. coming lies over the list and lets touches through.
 */
const useStyles = createThemedStyles((colors) => ({
  list: { flex: 1 },
  unseen: { opacity: 0 },
  coming: { position: 'absolute', top: '45%', left: 0, right: 0, pointerEvents: 'none' },
  content: { paddingHorizontal: 16 },
  end: { paddingBottom: 16 },
  day: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 14 },
  rule: { flex: 1, height: 1, backgroundColor: colors.border },
  small: { ...typography.footnote, color: colors.foregroundSoft },
  commits: { flexDirection: 'row', gap: 10, marginTop: 14, paddingLeft: 10 },
  commitWords: { flex: 1 },
  button: { minHeight: 44, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 16 },
  word: { ...typography.label, color: colors.primary },
  off: { color: colors.foregroundMuted },
}));
