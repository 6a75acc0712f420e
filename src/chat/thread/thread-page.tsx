import { startTransition, useCallback, useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSharedValue, type SharedValue } from 'react-native-reanimated';

import { useShownThread } from '@/app-state/closing-with-lock';
import { revealOpened } from '@/app-state/open-hold';
import { useSaveUiOnLeaving } from '@/blocks/saved-blocks';
import { LockedGate } from '@/locked/locked-gate';
import { LockedThreadContext } from '@/locked/locked-thread-context';
import { useUnseenKey } from '@/locked/use-unseen-key';
import { TranscriptList } from '@/chat/transcript/transcript-list';
import { useThreadRows, type ThreadRows } from '@/chat/use-thread-rows';
import { ThreadNotice, ThreadSentence } from './thread-notice';
import { useLateWords } from '@/foundation/backend/use-late-words';
import { PageShownContext } from '@/foundation/visibility';
import { isTerminal } from '@/message/questions';
import { FetchesContext } from '@/media/fetches';
import { useWatchThread } from '@/push/watch-thread';
import { isReply } from '@/thread-data/drawn-rows';
import { useLiveLookChanges } from '@/thread-data/live-look-changes';
import { useMarkSeen } from '@/thread-data/mark-seen';
import type { DrawnRow } from '@/thread-data/merge-rows';

import { ReplyContexts } from './reply-contexts';
import { ThreadCover } from './thread-cover';
import { useThreadQuestion } from './use-thread-question';

export interface ThreadPageProps {
  /** The chat session's key. */
  chatKey: string;
  /** Null in a new chat. */
  threadId: string | null;
  /** Room for the composer at the bottom, in points, and the same as it animates. */
  bottomInset: number;
  liveBottomInset?: SharedValue<number>;
  /** Of the composer's draft. */
  draftHeight: number;
  /** The part of the keyboard's height that does not cover the transcript. */
  keyboardOffset?: number;
  /** The page is on screen. */
  visible?: boolean;
  /** The thread list covers the page. */
  underList?: boolean;
  onStartNew?: () => void;
}

const NO_ROWS: readonly DrawnRow[] = [];

/** One chat: its messages, or why there are none. */
export function ThreadPage({
  chatKey,
  threadId,
  visible = true,
  underList = false,
  keyboardOffset = 0,
  onStartNew,
  ...room
}: ThreadPageProps) {
  const { state, isAwake } = useRowsOnceAwake(chatKey, threadId, visible);
  const isReady = state.state === 'ready';
  const rows = isReady ? state.rows : NO_ROWS;
  const messages = useMemo(() => rows.map(({ message }) => message), [rows]);
  const hasTranscript = isReady && (threadId === null || (rows.length > 0 && isAwake));
  const showsTranscript = useDrawnBetween(hasTranscript, threadId === null || rows.some(isUnderWay));
  const opening = useOpening(state, visible);
  const late = useLateWords(visible && state.state === 'loading');

  useLiveLookChanges(rows);
  useSaveUiOnLeaving();
  const isSeen = rows.length > 0 && visible;
  useMarkSeen(
    threadId,
    isSeen,
    rows.some((row) => isReply(row) && !isTerminal(row.message.status)),
  );
  useWatchThread(threadId, isSeen);

  const isSettled = isReady && !state.fromCopy && !rows.some(({ pending }) => pending);
  const lacksRoom = useThreadQuestion(threadId, messages, isReady && state.locked, isSettled);
  const isGated = state.state === 'gated';
  useShownThread(threadId, visible);
  useUnseenKey(isReady && state.locked && visible ? threadId : null);
  const hasNothing = state.state === 'error' || isGated || (isReady && rows.length === 0);
  const isComposed = opening.isPlaced && !lacksRoom;
  useEffect(() => {
    if (hasNothing || isComposed) revealOpened();
  }, [hasNothing, isComposed]);

  if (state.state === 'error') {
    return <ThreadNotice error={state.error} bottomInset={room.bottomInset} onStartNew={onStartNew} />;
  }
  if (late) return <ThreadSentence sentence={late} bottomInset={room.bottomInset} />;
  if (isGated && threadId !== null) return <LockedGate key={threadId} threadId={threadId} />;
  return (
    <View style={styles.page}>
      {isReady && showsTranscript && (
        <LockedThreadContext value={state.locked}>
          <FetchesContext value={!state.locked}>
            <ReplyContexts chatKey={chatKey} threadId={threadId} messages={messages}>
              <PageShownContext value={!underList}>
                <TranscriptList
                  {...room}
                  rows={rows}
                  fromCopy={state.fromCopy}
                  threadId={threadId}
                  keyboardOffset={keyboardOffset}
                  visible={visible}
                  onPlaced={opening.place}
                  atEnd={opening.atEnd}
                />
              </PageShownContext>
            </ReplyContexts>
          </FetchesContext>
        </LockedThreadContext>
      )}
      {opening.isCovered && (
        <ThreadCover
          outline={opening.hadNoRows}
          outlineAtOnce={!visible}
          lifted={opening.atEnd}
          armed={showsTranscript && rows.length > 0}
          gone={opening.isPlaced || (isReady && rows.length === 0)}
          onGone={opening.uncover}
        />
      )}
    </View>
  );
}

/** A page that is prepared out of sight reads the phone's copy of its thread only when that can be drawn at once. */
function useRowsOnceAwake(chatKey: string, threadId: string | null, visible: boolean) {
  const [isAwake, setIsAwake] = useState(visible || threadId === null);
  const state = useThreadRows(chatKey, threadId, isAwake);
  const [hadRows] = useState(hasRowsAtHand(state));
  if (!isAwake && (visible || hadRows)) setIsAwake(true);
  return { state, isAwake };
}

/** In milliseconds: the longest that other changes may keep a thread from being drawn. */
const DRAWN_BY = 1000;

const isUnderWay = ({ pending, message }: DrawnRow) =>
  pending !== undefined || (message.role === 'assistant' && !isTerminal(message.status));

/**
 * Whether the messages may be drawn. A whole thread of them at a time would hold up the app for several frames, so it is
 * drawn in slices, unless one of them is being sent or written.
 */
function useDrawnBetween(isWanted: boolean, atOnce: boolean): boolean {
  const [isDrawn, setIsDrawn] = useState(isWanted && atOnce);
  if (isDrawn ? !isWanted : isWanted && atOnce) setIsDrawn(isWanted);
  const waits = isWanted && !isDrawn;
  useEffect(() => {
    if (!waits) return;
    startTransition(() => setIsDrawn(true));
    const timer = setTimeout(() => setIsDrawn(true), DRAWN_BY);
    return () => clearTimeout(timer);
  }, [waits]);
  return isDrawn;
}

const hasRowsAtHand = ({ state }: ThreadRows) => state === 'kept' || state === 'ready';

/** The way from the page's first drawing to a thread that can be read. */
function useOpening(state: ThreadRows, visible: boolean) {
  const [first] = useState(() => ({
    hadNoRows: state.state === 'loading',
    isHidden: hasRowsAtHand(state) && !visible,
  }));
  const [isCovered, setIsCovered] = useState(() =>
    state.state === 'ready' ? state.rows.length > 0 && !state.rows.some(({ pending }) => pending) : state.state !== 'error',
  );
  const [isPlaced, setIsPlaced] = useState(false);
  const isAtEnd = useSharedValue(false);
  return {
    ...first,
    isCovered,
    isPlaced,
    /** Only for a page that opens out of sight: its list says when it stands at its end. */
    atEnd: first.isHidden ? isAtEnd : undefined,
    place: () => setIsPlaced(true),
    // Another function would begin the cover's fading anew with every word of a reply.
    uncover: useCallback(() => setIsCovered(false), []),
  };
}

const styles = StyleSheet.create({ page: { flex: 1, pointerEvents: 'box-none' } });
