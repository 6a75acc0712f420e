import { autoScrollPref } from '@/app-state/transcript-prefs';
import { createStore } from '@/foundation/store';
import type { ChatScrollHandle } from '@/platform/chat-scroll-view';
import type { Viewport } from '@/reply/viewport';

import type { ScrollDrive } from '../flights/scroll-drive';
import type { Follow } from './follow-spring';
import { anchorOffset, createScrollMetrics, endOffset, followHeight, fullHeight, insetBottom, roomUnderSent } from './geometry';
import { createJumpGate, jumpShows, pressGliding } from './jump-gate';

/** Heights and insets are in points. */
export interface ScrollInputs {
  /** Of the shell's bars over the transcript. */
  topInset: number;
  /** Of the composer's draft. */
  draftHeight: number;
  /** The part of the keyboard's height that does not cover the transcript. */
  keyboardOffset: number;
  /** The transcript is laid out while its page is still hidden. */
  underSlide: boolean;
  /** Asks for earlier messages. Absent while nothing can be asked. */
  onNearTop: (() => void) | null;
  replyWriting: () => boolean;
  viewport: Viewport;
}

/** What moves the view, and what the view and its surroundings read. */
interface ScrollWorld {
  follow: Follow;
  drive: Pick<ScrollDrive, 'begin' | 'shift' | 'release'>;
  /** The keyboard's height, and how far it is open from 0 to 1. */
  keyboard: () => { height: number; progress: number };
  /** Whether the person writes in the transcript, and what shows them where, above a keyboard of that height. */
  field: { isWritten: () => boolean; show: (keyboard: number) => void };
  setBlank: (blank: number) => void;
  onPositioned: () => void;
}

/** In points: a view so near to the place of the anchored message rests there. */
const REST_SLOP = 1;

/** What the parts of a transcript's scrolling share. */
export type ScrollCore = ReturnType<typeof createScrollCore>;

/** In milliseconds. Nothing tells that a reply has come to rest. */
const HOLD_LOOK_MS = 300;

/**
 * The latest inputs and the view's measures, and the motions that start from them. `connect` is called at every
 * drawing, before anything else can call.
 */
export function createScrollCore() {
  const metrics = createScrollMetrics();
  const listRef: { current: ChatScrollHandle | null } = { current: null };
  const awayFromEnd = createStore(false);
  const jump = createJumpGate(awayFromEnd.set);
  /**
   * The least height of the content, so that a reply grows above what waits for the person and doesn't move it. It stays when
   * the last answer was given, as the messages would lose their hold. None before something has waited.
   */
  const full = createStore(0);
  /** It keeps its place on the screen while a reply grows above it. Who has gone on reading up there isn't held. */
  const holding = createStore(false);
  let inputs!: ScrollInputs;
  let world!: ScrollWorld;

  const isFollowWanted = () => autoScrollPref.get() || !inputs.replyWriting();
  const isKeyboardMoving = () => {
    const { progress } = world.keyboard();
    return progress > 0 && progress < 1;
  };
  const expectedInset = () =>
    insetBottom({
      layoutHeight: metrics.layoutHeight,
      keyboard: world.keyboard().height,
      dropped: inputs.keyboardOffset,
      blank: metrics.blank,
    });
  const endWith = (inset: number) => endOffset(followHeight(metrics), metrics.layoutHeight, inset);
  const currentEnd = () => {
    const end = endWith(expectedInset());
    // While the room after the content changes, the scroll view's word for it comes late.
    if (metrics.nativeInset === null || metrics.blank > 0 || isKeyboardMoving()) return end;
    return Math.max(end, endWith(metrics.nativeInset));
  };
  const snapTo = (y: number) => {
    world.follow.stop();
    listRef.current?.scrollTo({ y, animated: false });
  };
  /** The offset that shows a row at `y` where the message that was sent last rests. */
  const restOf = (y: number) => anchorOffset(y, inputs.topInset + metrics.underCall);
  /** Positive while the end lies below what is shown. */
  const gap = () => currentEnd() - metrics.offsetY;

  let holdLook: ReturnType<typeof setTimeout> | undefined;
  const syncHold = () => {
    clearTimeout(holdLook);
    const waits = metrics.waitingHeight > 0 && !metrics.driving && inputs.replyWriting();
    holding.set(waits && gap() < metrics.waitingHeight);
    if (holding.get()) holdLook = setTimeout(syncHold, HOLD_LOOK_MS);
  };

  return {
    metrics,
    listRef,
    setList(list: ChatScrollHandle | null) {
      listRef.current = list;
    },
    awayFromEnd,
    full,
    holding,
    jump,
    inputs: () => inputs,
    connect(nextInputs: ScrollInputs, nextWorld: ScrollWorld) {
      inputs = nextInputs;
      world = nextWorld;
    },
    restOf,
    /** The view stands still with the message that was sent last in its place. */
    restsAtAnchor: () =>
      metrics.anchorY !== null &&
      !(metrics.driving || metrics.dragging || metrics.flinging || world.follow.chasing()) &&
      Math.abs(metrics.offsetY - restOf(metrics.anchorY)) <= REST_SLOP,
    isWritten: () => world.field.isWritten(),
    showField: () => world.field.show(world.keyboard().height),
    isFollowWanted,
    isKeyboardMoving,
    expectedInset,
    currentEnd,
    reportedEnd: () => endWith(metrics.nativeInset ?? 0),
    gap,
    isChasing: () => world.follow.chasing(),
    chaseEnd: () => world.follow.chase(currentEnd()),
    snapTo,
    snapToEnd: () => snapTo(currentEnd()),
    beginGlide(...way: Parameters<ScrollDrive['begin']>) {
      metrics.driving = true;
      world.follow.stop();
      world.drive.begin(...way);
    },
    shiftGlide: (by: number) => world.drive.shift(by),
    releaseGlide() {
      world.follow.stop();
      world.drive.release();
    },
    updateBlank() {
      if (full.get() > 0 || metrics.waitingHeight > 0) full.set(fullHeight(metrics, inputs.topInset));
      const blank = roomUnderSent(metrics, inputs.topInset);
      if (blank === metrics.blank) return;
      metrics.blank = blank;
      world.setBlank(blank);
    },
    onPositioned: () => world.onPositioned(),
    dispose() {
      clearTimeout(holdLook);
      jump.dispose();
    },
    /** Tells the jump button whether it shows, and the view whether its end is held. */
    syncJump() {
      syncHold();
      const isHeld = (metrics.following && isFollowWanted()) || metrics.driving;
      const short = gap();
      const now = performance.now();
      if (!pressGliding(metrics.jumpPressedAt, short, now)) metrics.jumpPressedAt = null;
      jump.want(jumpShows(isHeld, short, metrics.jumpPressedAt, now));
    },
  };
}
