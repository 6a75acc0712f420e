import { autoScrollPref } from '@/app-state/transcript-prefs';
import { createStore } from '@/foundation/store';
import type { ChatScrollHandle } from '@/platform/chat-scroll-view';
import type { Viewport } from '@/reply/viewport';

import type { ScrollDrive } from '../flights/scroll-drive';
import type { Follow } from './follow-spring';
import { anchorOffset, blankUnder, createScrollMetrics, endOffset, followHeight, insetBottom } from './geometry';
import { createJumpGate, jumpShows, pressGliding } from './jump-gate';
import { createWaiting } from './waiting';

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

/**
 * The latest inputs and the view's measures, and the motions that start from them. `connect` is called at every
 * drawing, before anything else can call.
 */
export function createScrollCore() {
  const metrics = createScrollMetrics();
  const listRef: { current: ChatScrollHandle | null } = { current: null };
  const awayFromEnd = createStore(false);
  const jump = createJumpGate(awayFromEnd.set);
  /** How often a press of the jump button has brought the view to its end. */
  const returns = createStore(0);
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
  const coveredTop = () => inputs.topInset + (metrics.anchor?.underCall ?? 0);
  /** The offset that shows a row at `y` where the anchored message rests. */
  const restOf = (y: number) => anchorOffset(y, coveredTop());
  /** Positive while the end lies below what is shown. */
  const gap = () => currentEnd() - metrics.offsetY;

  const waiting = createWaiting({
    metrics,
    replyWriting: () => inputs.replyWriting(),
    gap,
    rest: () => (metrics.anchor ? restOf(metrics.anchor.y) : 0),
  });

  return {
    metrics,
    listRef,
    setList(list: ChatScrollHandle | null) {
      listRef.current = list;
    },
    awayFromEnd,
    returns,
    waiting,
    jump,
    inputs: () => inputs,
    connect(nextInputs: ScrollInputs, nextWorld: ScrollWorld) {
      inputs = nextInputs;
      world = nextWorld;
    },
    restOf,
    /** The view stands still with the anchored message in its place. */
    restsAtAnchor: () =>
      metrics.anchor !== null &&
      !(metrics.driving || metrics.dragging || metrics.flinging || world.follow.chasing()) &&
      Math.abs(metrics.offsetY - restOf(metrics.anchor.y)) <= REST_SLOP,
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
      waiting.makeRoom();
      const blank = blankUnder(metrics.anchor?.y ?? null, followHeight(metrics), metrics.layoutHeight, coveredTop());
      if (blank === metrics.blank) return;
      metrics.blank = blank;
      world.setBlank(blank);
    },
    onPositioned: () => world.onPositioned(),
    dispose() {
      waiting.dispose();
      jump.dispose();
    },
    /** Tells the jump button whether it shows, and the view whether its end is held. */
    syncJump() {
      waiting.sync();
      const isHeld = (metrics.following && isFollowWanted()) || metrics.driving;
      const short = gap();
      const now = performance.now();
      if (metrics.jumpPressedAt !== null && !pressGliding(metrics.jumpPressedAt, short, now)) {
        metrics.jumpPressedAt = null;
        returns.set((count) => count + 1);
      }
      jump.want(jumpShows(isHeld, short, metrics.jumpPressedAt, now));
    },
  };
}
