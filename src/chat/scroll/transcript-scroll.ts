import { useEffect, useInsertionEffect, useLayoutEffect, useRef, useState } from 'react';
import type { View } from 'react-native';
import {
  useAnimatedReaction,
  useAnimatedRef,
  useAnimatedStyle,
  useScrollOffset,
  useSharedValue,
  type SharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { callWindow } from '@/app-state/call-window';
import { useStore } from '@/foundation/store';
import type { ChatScrollHandle } from '@/platform/chat-scroll-view';
import { useKeyboard } from '@/platform/keyboard';

import { useScrollDrive } from '../flights/scroll-drive';

import { useFieldInSight } from './field-in-sight';
import { useFollow } from './follow-spring';
import type { ScrollInputs } from './scroll-core';
import { createScrollMachine } from './scroll-machine';

interface TranscriptScrollOptions extends ScrollInputs {
  /** Room kept at the bottom for the composer, in points, and the same as it animates. */
  bottomInset: number;
  liveBottomInset?: SharedValue<number>;
  /** A message was being sent when the transcript opened. Only the first value counts. */
  openedOnSend: boolean;
}

export type TranscriptScroll = ReturnType<typeof useTranscriptScroll>;

/** The scrolling of one transcript, for the whole life of its list. */
export function useTranscriptScroll({ bottomInset, liveBottomInset, openedOnSend, ...inputs }: TranscriptScrollOptions) {
  const [machine] = useState(() => createScrollMachine({ openedOnSend }));
  const pageRef = useRef<View>(null);
  const view = useAnimatedRef<ChatScrollHandle>();
  const offset = useScrollOffset(view);
  const blankSpace = useSharedValue(0);
  const positioned = useSharedValue(openedOnSend);
  const roomHeight = useSharedValue(bottomInset);
  const keyboard = useKeyboardNow();
  const field = useFieldInSight({
    page: pageRef,
    list: view,
    covered: { top: inputs.topInset, foot: bottomInset - inputs.keyboardOffset },
  });
  const follow = useFollow(view, offset);
  const drive = useScrollDrive(view, offset, machine.glideEnded);

  // The rows' own effects, which come before this one's layout effects, may already call.
  useInsertionEffect(() => {
    machine.connect(inputs, {
      follow,
      drive,
      keyboard,
      field,
      setBlank: (blank) => blankSpace.set(blank),
      onPositioned: () => positioned.set(true),
    });
  });
  useLayoutEffect(() => roomHeight.set(bottomInset), [bottomInset, roomHeight]);
  const roomBelow = bottomInset - inputs.draftHeight;
  useLayoutEffect(() => machine.scroll.takeRoom(roomBelow), [machine, roomBelow]);
  useEffect(() => machine.dispose, [machine]);
  useEffect(() => callWindow.subscribe(machine.scroll.clearCall), [machine]);

  const roomStyle = useAnimatedStyle(() => ({ height: (liveBottomInset ?? roomHeight).get() }));
  const isPinned = useStore(machine.flags.pinned);
  const isScrollable = useStore(machine.flags.scrollable);

  const attach = (handle: ChatScrollHandle | null) => {
    machine.setList(handle);
    view(handle);
  };

  const { scroll } = machine;
  return {
    ...scroll,
    /** For the scroll view. */
    attach,
    listProps: {
      blankSpace,
      freeze: drive.freeze,
      onLayout: scroll.onLayout,
      onContentSizeChange: scroll.onContentSizeChange,
      onContentInsetChange: scroll.onContentInsetChange,
      onScroll: scroll.onScroll,
      onHandled: scroll.onHandled,
      onScrollBeginDrag: scroll.onScrollBeginDrag,
      onScrollEndDrag: scroll.onScrollEndDrag,
      onMomentumScrollBegin: scroll.onMomentumScrollBegin,
      onMomentumScrollEnd: scroll.onMomentumScrollEnd,
      onScrollToTop: scroll.onScrollToTop,
    },
    /** For the view that holds the scroll view. */
    pageRef,
    /** For the last child of the content, which makes room for the composer. */
    roomStyle,
    /** The list stands where it opens, so it may be seen. */
    placed: useStore(machine.flags.placed),
    /** The same a little earlier, for the UI thread. */
    positioned,
    /** What comes after the rows has to stay in its place while they change. */
    pinEnd: isPinned && isScrollable,
    /** The least height of the content. */
    leastHeight: useStore(machine.flags.full),
    /** What waits for the person has to stay in its place while a reply grows. */
    holdsWaiting: useStore(machine.flags.holding),
    /** The rows don't fill the screen. */
    isShort: useStore(machine.flags.short),
    /** The message that was sent last, once it has come to its place. */
    rested: useStore(machine.flags.rested),
    /** Another number whenever the jump button has brought the person back to the end. */
    returns: useStore(machine.flags.returns),
    /** The jump button shows. */
    awayFromEnd: useStore(machine.flags.awayFromEnd),
  };
}

/**
 * The keyboard as the script thread knows it. Asking the animated values themselves would make every scroll event wait
 * for the UI thread.
 */
function useKeyboardNow() {
  const { height, progress } = useKeyboard();
  const now = useRef({ height: 0, progress: 0 });

  const note = (nextHeight: number, nextProgress: number) => {
    now.current = { height: -nextHeight, progress: nextProgress };
  };
  useLayoutEffect(() => {
    now.current = { height: -height.get(), progress: progress.get() };
  }, [height, progress]);
  useAnimatedReaction(
    () => [height.get(), progress.get()] as const,
    ([nextHeight, nextProgress]) => scheduleOnRN(note, nextHeight, nextProgress),
  );

  return () => now.current;
}
