import { useEffect, useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedReaction, type SharedValue } from 'react-native-reanimated';

import { callWindow } from '@/app-state/call-window';
import { useShellInsets } from '@/app-state/shell-geometry';
import { autoScrollPref } from '@/app-state/transcript-prefs';
import { useFlights } from '@/chat/flights/use-flights';
import { useTranscriptScroll, type TranscriptScroll } from '@/chat/scroll/transcript-scroll';
import { CodeAsks } from '@/code/asks/code-asks';
import { useKeyboardTapAway } from '@/controls/keyboard-tap-away';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useStore } from '@/foundation/store';
import { spacing } from '@/foundation/theme/tokens';
import { isTerminal } from '@/message/questions';
import { ChatScrollRow, ChatScrollView } from '@/platform/chat-scroll-view';
import { whenIdle } from '@/platform/idle';
import { useSteadyCallback } from '@/platform/steady-callback';
import { coveredTop } from '@/platform/taps';
import { LatestEditsProvider } from '@/reply/latest-edits';
import { useReplyHaptics } from '@/reply/reply-haptics';
import { TranscriptHostContext } from '@/reply/transcript-host';
import { createViewport } from '@/reply/viewport';
import { isLocalId } from '@/thread-data/chat-book';
import { isReply, lastReplyRow } from '@/thread-data/drawn-rows';
import type { DrawnRow } from '@/thread-data/merge-rows';
import { takeQueued } from '@/thread-data/queued-here';

import { arrivedSince, noteRows, openedWith, type Arrivals } from './arrivals';
import { CallBlock } from './call-block';
import { EarlierMessages } from './earlier-messages';
import { JumpDock } from './jump-to-end';
import { createReplyWriting } from './reply-writing';
import { askedBefore, lastTurn, planTranscript } from './transcript-plan';
import { TranscriptRow } from './transcript-row';
import { UnderBar } from './under-bar';
import { useWindow, useWindowUpkeep } from './use-window';

/** Between messages. */
const GAP = spacing.xl;

interface Props {
  /** The whole thread, the oldest message first, with what is being sent. */
  rows: readonly DrawnRow[];
  /** The rows are the phone's own copy: the backend has not answered yet. */
  fromCopy: boolean;
  threadId: string | null;
  /** Room for the composer at the bottom, in points, and the same as it animates. */
  bottomInset: number;
  liveBottomInset?: SharedValue<number>;
  /** Of the composer's draft. */
  draftHeight: number;
  /** The part of the keyboard's height that does not cover the transcript. */
  keyboardOffset: number;
  /** The page is on screen. */
  visible: boolean;
  /** Called once, when the list stands where it opens. */
  onPlaced: () => void;
  /** For a list that opens unseen: becomes true when it stands at its end. */
  atEnd?: SharedValue<boolean>;
}

/** The messages of a thread. */
export function TranscriptList(props: Props) {
  const { rows, fromCopy, threadId, bottomInset, liveBottomInset, keyboardOffset, visible, atEnd } = props;
  const insets = useShellInsets();
  const [viewport] = useState(createViewport);
  const [replyWriting] = useState(createReplyWriting);
  const [arrivals, setArrivals] = useState(() => openedWith(rows, fromCopy));
  const noted = noteRows(arrivals, rows, fromCopy);
  if (noted !== arrivals) setArrivals(noted);

  const isSending = rows.some(({ pending }) => pending);
  const [openedOnSend] = useState(isSending);
  const shownRows = useWindow({ rows, opensHidden: !visible || atEnd !== undefined, viewport });
  const scroll = useTranscriptScroll({
    topInset: insets.top,
    bottomInset,
    liveBottomInset,
    draftHeight: props.draftHeight,
    keyboardOffset,
    underSlide: atEnd !== undefined,
    openedOnSend,
    onNearTop: shownRows.request,
    replyWriting: replyWriting.writing,
    viewport,
  });
  const { attach, pageRef, placed, positioned, dropAnchorUnless } = scroll;
  useWindowUpkeep(shownRows, scroll);
  const roomUnderCall = useRoomUnderCall(insets.top, scroll);

  const { requestFlight, holdReply, launchWaiting } = useFlights(scroll, useReducedMotion());
  useLayoutEffect(() => launchWaiting());

  useAwaited(rows, threadId, noted, scroll.await);

  const cueFinish = useReplyHaptics(rows, visible);
  useReplyTracking(rows, replyWriting);
  // Every row holds it.
  const showTurnOf = useSteadyCallback((messageId: string) => {
    const asked = askedBefore(rows.slice(shownRows.start), messageId);
    if (asked) scroll.showTurn(asked.key, asked === rows[lastTurn(rows)] && autoScrollPref.get());
  });
  const host = {
    viewport,
    requestFlight,
    holdReply,
    showTurnOf,
    replyFinished(key: string) {
      replyWriting.finished(key);
      cueFinish(key);
    },
  };

  const place = useSteadyCallback(props.onPlaced);
  useEffect(() => {
    if (placed) place();
  }, [place, placed]);
  useEffect(() => dropAnchorUnless((key) => rows.some((row) => row.key === key)), [rows, dropAnchorUnless]);
  useAnimatedReaction(
    () => positioned.get(),
    (isPositioned) => {
      if (isPositioned) atEnd?.set(true);
    },
  );

  /** Who hears where the thread's last turn begins. */
  const lastTurnAt = { sent: scroll.anchorAt, awaited: scroll.awaitedAt };
  const items = planTranscript(rows, shownRows.start, noted);
  const { holdsWaiting } = scroll;
  const kept = holdsWaiting ? items.length + 1 : scroll.pinEnd && !isSending ? items.length + 2 : 0;
  const isEmpty = rows.length === 0;
  const tapAway = useKeyboardTapAway(scroll.flinging);

  return (
    <View ref={pageRef} aria-hidden={isEmpty} collapsable={false} {...coveredTop(insets.top)} style={[styles.page, isEmpty && styles.untouchable]}>
      <TranscriptHostContext value={host}>
        <LatestEditsProvider rows={rows} threadId={threadId}>
          <ChatScrollView
            {...tapAway}
            ref={attach}
            {...scroll.listProps}
            covered={{ top: insets.top, bottom: bottomInset }}
            keyboardOffset={keyboardOffset}
            // Growth above the end moves what is read, unless the end itself is what stays.
            maintainVisibleContentPosition={{ minIndexForVisible: kept }}
            keepsPressed={holdsWaiting}
            scrollsToTop={visible && !isEmpty}
            scrollIndicatorInsets={{ top: insets.top }}
            contentContainerStyle={{
              minHeight: scroll.leastHeight,
              gap: GAP,
              paddingTop: insets.top + roomUnderCall + spacing.sm,
              paddingBottom: spacing.lg,
              paddingLeft: insets.left + spacing.lg,
              paddingRight: insets.right + spacing.lg,
            }}
          >
            {items.map((item) =>
              item.kind === 'call' ? (
                <CallBlock key={item.key} rows={item.rows} length={item.length} />
              ) : (
                <TranscriptRow
                  key={item.row.key}
                  row={item.row}
                  threadId={threadId}
                  latest={item.latest}
                  fresh={item.fresh}
                  answers={item.answers}
                  carriedOn={item.carriedOn}
                  filesOnly={item.filesOnly}
                  leadFor={item.leadFor}
                  onPlaced={item.anchors ? lastTurnAt[item.anchors] : scroll.rowAt}
                />
              ),
            )}
            <View collapsable={false} style={styles.above} />
            <ChatScrollRow onLayout={(place) => scroll.waitsAt(place, holdsWaiting)} style={styles.asks}>
              <CodeAsks key={threadId} threadId={threadId} />
            </ChatScrollRow>
            <Animated.View style={[styles.room, scroll.roomStyle]} />
          </ChatScrollView>
        </LatestEditsProvider>
      </TranscriptHostContext>
      {!isEmpty && <UnderBar height={insets.top} />}
      {shownRows.indicator.mounted && <EarlierMessages top={insets.top} opacity={shownRows.indicator.opacity} />}
      <JumpDock
        visible={scroll.awayFromEnd}
        onPress={scroll.jumpToEnd}
        bottom={bottomInset}
        liveBottom={liveBottomInset}
        keyboardOffset={keyboardOffset}
      />
    </View>
  );
}

/**
 * Room over the first message, so that it can be brought down below the window of a call. What is read shall not move when
 * the call ends, so the room stays until another message has come to rest at the top.
 */
function useRoomUnderCall(topInset: number, { rested, restsAtAnchor, letGo }: TranscriptScroll): number {
  const needed = Math.max(0, (useStore(callWindow)?.most ?? 0) - topInset);
  const [room, setRoom] = useState(needed);
  if (needed > room) setRoom(needed);
  const drop = useSteadyCallback(() => {
    if (needed === room || !restsAtAnchor()) return;
    letGo();
    setRoom(needed);
  });
  useEffect(() => whenIdle(() => drop()), [rested, drop]);
  return Math.max(needed, room);
}

/**
 * Tells of each message that was sent here to wait for its turn, when that has come, and of each reply that comes without
 * being asked for.
 */
function useAwaited(
  rows: readonly DrawnRow[],
  threadId: string | null,
  arrivals: Arrivals,
  tell: (key: string) => void,
) {
  const last = rows[lastTurn(rows)];
  const key = last && !isLocalId(last.key) && arrivedSince(arrivals, last) ? last.key : null;
  const look = useSteadyCallback(() => {
    if (threadId === null || key === null || !last) return;
    if (isReply(last) || takeQueued(threadId, last.message.content)) tell(key);
  });
  // Before the row tells where it stands.
  useLayoutEffect(() => look(), [key, look]);
}

/** Keeps the tracker in step with the latest reply. */
function useReplyTracking(rows: readonly DrawnRow[], { note }: ReturnType<typeof createReplyWriting>) {
  const last = lastReplyRow(rows);
  const key = last?.key ?? null;
  const status = last?.message.status;
  const isThere = useSteadyCallback((reply: string) => rows.some((row) => row.key === reply));
  useEffect(() => note(key, key !== null && !isTerminal(status), status === 'complete', isThere), [note, key, status, isThere]);
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  untouchable: { pointerEvents: 'none' },
  // A reply grows into it, and moves nothing that waits.
  above: { flexGrow: 1, marginTop: -GAP, pointerEvents: 'none' },
  // Each card in it keeps its own distance.
  asks: { marginTop: -GAP, pointerEvents: 'box-none' },
  // The composer's room needs no gap of its own above it.
  room: { marginTop: -GAP, pointerEvents: 'none' },
});
