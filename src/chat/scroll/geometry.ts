import type { RowLayout } from '@/platform/chat-scroll-view';

/** Within this of the end counts as at the end. */
export const END_SLOP = 32;
/** Between the top inset and an anchored message. */
export const ANCHOR_GAP = 12;

/** In milliseconds. A change this long after the one before it ends the settling after a transcript opened. */
export const SETTLE_QUIET_MS = 500;
/** The settling ends at the latest this long after the opening position was taken. */
export const SETTLE_MAX_MS = 2000;
export const UNCOVER_QUIET_MS = 96;
export const UNCOVER_MAX_MS = 150;
/** How many frames an opening transcript waits for the inset that it expects. */
export const INSET_WAIT_FRAMES = 4;

const INSET_TOLERANCE = 1;
const EARLIER_LEAST = 1200;
const EARLIER_SCREENS = 3;

/** A message that rests at the top since it was sent, or since its reply is written anew. */
interface Anchor {
  key: string;
  /** Where it stands in the content. */
  y: number;
  /** What the window of a call covered under the top inset when it came: it rests below that, also once the call has ended. */
  underCall: number;
}

/**
 * What is known about the scroll view of one transcript. It is changed in place, so that a scroll event costs no
 * drawing. Lengths are in points, times in milliseconds.
 */
export interface ScrollMetrics {
  layoutHeight: number;
  contentHeight: number;
  contentKnown: boolean;
  /** The composer draft's height at the last change of the content. */
  draftHeight: number | null;
  /** Content height that only makes room for a growing draft: the end to follow leaves it out. */
  floatingRoom: number;
  offsetY: number;
  /** Room reserved after the content, so that a sent message can rest at the top. */
  blank: number;
  /** The bottom inset that the scroll view reported last, and `blank` at that time. */
  nativeInset: number | null;
  insetBlank: number;
  /** The opening position is taken, since when, and the last change while it settled. */
  positioned: boolean;
  positionedAt: number;
  changedAt: number;
  settled: boolean;
  /** The view follows the end. */
  following: boolean;
  dragging: boolean;
  flinging: boolean;
  /** A glide to a sent message runs. */
  driving: boolean;
  /** The reader's last press in the transcript, while what it opens may still grow. */
  handledAt: number | null;
  /** The last press of the jump button, while it still glides. */
  jumpPressedAt: number | null;
  anchor: Anchor | null;
  /** The reply to the anchored message is written anew, maybe an older one: the end below it is not to be followed. */
  holdsTurn: boolean;
  /** What waits for the person at the end of the content. Without height there is nothing. */
  waiting: RowLayout;
  /** Earlier messages were asked for since the content changed. */
  nearTopAsked: boolean;
}

export const createScrollMetrics = (): ScrollMetrics => ({
  layoutHeight: 0,
  contentHeight: 0,
  contentKnown: false,
  draftHeight: null,
  floatingRoom: 0,
  offsetY: 0,
  blank: 0,
  nativeInset: null,
  insetBlank: 0,
  positioned: false,
  positionedAt: 0,
  changedAt: 0,
  settled: false,
  following: true,
  dragging: false,
  flinging: false,
  driving: false,
  handledAt: null,
  jumpPressedAt: null,
  anchor: null,
  holdsTurn: false,
  waiting: { y: 0, height: 0 },
  nearTopAsked: false,
});

/** The height whose end is followed. */
export const followHeight = ({ contentHeight, floatingRoom }: ScrollMetrics) => contentHeight - floatingRoom;

/**
 * Notes a new content height and gives the change of the height to follow. What a draft adds at the end while the view
 * rests is booked as floating room, which is not chased; a shrinking draft gives it back.
 */
export function resizeContent(metrics: ScrollMetrics, contentHeight: number, draftHeight: number): number {
  const before = followHeight(metrics);
  const growth = draftHeight - (metrics.draftHeight ?? draftHeight);
  const isResting = !metrics.driving && !metrics.dragging && !metrics.flinging;
  if (metrics.positioned && isResting) metrics.floatingRoom = Math.max(0, metrics.floatingRoom + growth);
  metrics.draftHeight = draftHeight;
  metrics.contentHeight = contentHeight;
  return followHeight(metrics) - before;
}

/** The offset at which the end shows. */
export const endOffset = (height: number, viewportHeight: number, bottomInset: number) =>
  Math.max(0, height - viewportHeight + bottomInset);

/** The offset that shows `y` a little under the top inset. */
export const anchorOffset = (y: number, topInset: number) => Math.max(0, y - topInset - ANCHOR_GAP);

/** The room after the content that lets the end reach the offset of an anchored message. */
export function blankUnder(anchorY: number | null, height: number, viewportHeight: number, topInset: number): number {
  if (anchorY === null || viewportHeight === 0) return 0;
  return Math.max(0, Math.round(viewportHeight - (height - anchorY) - topInset - ANCHOR_GAP));
}

interface BottomRoom {
  layoutHeight: number;
  /** The keyboard's height, and the part of it that does not cover the transcript. */
  keyboard: number;
  dropped: number;
  blank: number;
}

/** The bottom inset that the scroll view should have. */
export const insetBottom = ({ layoutHeight, keyboard, dropped, blank }: BottomRoom) =>
  Math.min(layoutHeight, Math.max(blank, keyboard - dropped, 0));

export const insetReached = (reported: number | null, expected: number) =>
  reported !== null && Math.abs(reported - expected) <= INSET_TOLERANCE;

/** Whether an opening transcript stands still enough to be seen. */
export const mayUncover = (sincePositioned: number, sinceChange: number) =>
  sinceChange >= UNCOVER_QUIET_MS || sincePositioned >= UNCOVER_MAX_MS;

/** Earlier messages may be asked for while the offset is below this. */
export const earlierAt = (viewportHeight: number) => Math.max(EARLIER_LEAST, EARLIER_SCREENS * viewportHeight);

/** Earlier messages come only when the person looks for them, never while the view keeps itself at the end. */
export const mayAddEarlier = ({ positioned, driving, dragging, flinging, following }: ScrollMetrics) =>
  positioned && !driving && (dragging || flinging || !following);
