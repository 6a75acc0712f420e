/*
 * Drives the scroll machine through its event handlers against a simulated view, on fake timers,
 * and checks where the view ends up. `open` connects the machine to a `state` object that records
 * what it asks for and that a test changes to play the keyboard, the reply or the written field.
 * Chases and `scrollTo` land at once, but glides are only recorded: a test finishes one itself,
 * with `go` to its target and then `machine.glideEnded(true)`. Many tests first wait 3000 ms,
 * which is past `SETTLE_MAX_MS`, so that the opening is over.
 */
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest';

import { callWindow } from '@/app-state/call-window';
import { autoScrollPref } from '@/app-state/transcript-prefs';
import type { ChatScrollHandle } from '@/platform/chat-scroll-view';

import { createViewport } from '@/reply/viewport';

import { ANCHOR_GAP } from './geometry';
import { createScrollMachine } from './scroll-machine';

const HEIGHT = 800;
const TOP = 100;

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }));
afterEach(() => {
  vi.useRealTimers();
  // The preference is shared by the whole module, so a test that turns it on would otherwise
  // change the ones after it.
  autoScrollPref.set(false);
});

/** A transcript in a view that is at once where it is sent, unless it is made slow. */
function open({ height = 3000, inset = 0 as number | null, openedOnSend = false } = {}) {
  const machine = createScrollMachine({ openedOnSend });
  const { scroll, flags } = machine;
  const state = {
    offset: 0,
    blank: 0,
    earlier: 0,
    glides: [] as [number, number][],
    shifts: [] as number[],
    keyboard: { height: 0, progress: 0 },
    isWriting: false,
    isWritten: false,
    shownField: 0,
    isFast: true,
  };
  // Moves the view and reports the new offset, as a scroll view does for any motion. The machine's
  // own chases and scrolls come back to it through here too.
  const go = (offset: number) => {
    state.offset = offset;
    scroll.onScroll(offset);
  };
  // Has to come before any event, because the core's inputs and world are unset until then.
  machine.connect(
    {
      topInset: TOP,
      draftHeight: 0,
      keyboardOffset: 0,
      underSlide: false,
      onNearTop: () => (state.earlier += 1),
      replyWriting: () => state.isWriting,
      viewport: createViewport(),
    },
    {
      follow: { chase: (to) => state.isFast && go(to), stop() {}, chasing: () => false },
      drive: { begin: (from, to) => state.glides.push([from, to]), shift: (by) => state.shifts.push(by), release: () => machine.glideEnded(false) },
      keyboard: () => state.keyboard,
      field: { isWritten: () => state.isWritten, show: () => (state.shownField += Number(state.isWritten)) },
      setBlank: (blank) => (state.blank = blank),
      onPositioned() {},
    },
  );
  // Only `scrollTo` exists on this handle, which is all that snapping to an offset needs.
  machine.setList({ scrollTo: ({ y }: { y: number }) => go(y) } as unknown as ChatScrollHandle);
  const resize = (next: number) => scroll.onContentSizeChange(390, next);
  const drag = (to: number) => {
    scroll.onScrollBeginDrag();
    go(to);
    scroll.onScrollEndDrag();
  };
  // Layout, inset and content are told in this order, and the content comes last. With a null
  // inset the view never reports one, and the opening has to do without it.
  scroll.onLayout(HEIGHT);
  if (inset !== null) scroll.onContentInsetChange({ bottom: inset });
  resize(height);
  return { ...scroll, flags, state, machine, go, resize, drag, wait: (time: number) => vi.advanceTimersByTime(time) };
}

// The end is 3000 - 800 = 2200 at first and 3400 - 800 = 2600 after the rows have grown.
it('opens at its end, stays there while rows settle, and is uncovered when they are still', () => {
  const { flags, state, resize, wait } = open();
  expect(state.offset).toBe(2200);
  expect(flags.placed.get()).toBe(false);
  wait(50);
  resize(3400);
  expect(state.offset).toBe(2600);
  // Now 80 ms have passed since the last change and 130 since the opening, short of both 96 and
  // 150. The 32 ms that follow pass both limits.
  wait(80);
  expect(flags.placed.get()).toBe(false);
  wait(32);
  expect(flags.placed.get()).toBe(true);
  expect(flags.pinned.get()).toBe(true);
  wait(2000);
  expect(flags.pinned.get()).toBe(false);
});

it('waits four frames for an inset that never comes', () => {
  const { state, wait } = open({ inset: null });
  // Fake animation frames come every 16 ms, so `INSET_WAIT_FRAMES` makes 4 * 16 = 64 ms.
  wait(63);
  expect(state.offset).toBe(0);
  wait(1);
  expect(state.offset).toBe(2200);
});

it('leaves a sent message under the top while its reply grows past the screen, then offers the way to the end', () => {
  const { placeSent, fly, flags, state, resize, go, machine, wait, onContentInsetChange, jumpToEnd } = open();
  wait(3000);
  state.isWriting = true;
  const way = placeSent('sent', 3000, 3100, HEIGHT);
  expect(way).toEqual({ from: 2200, to: 3000 - TOP - 12, pageHeight: HEIGHT });
  // The room is 800 - 100 - 100 - 12 = 588, which puts the end at 3100 - 800 + 588 = 2888, exactly
  // where the message rests.
  expect(state.blank).toBe(588);
  fly(way.from, way.to, null);
  expect(state.glides).toEqual([[2200, 2888]]);
  resize(3100);
  onContentInsetChange({ bottom: state.blank });
  go(way.to);
  machine.glideEnded(true);

  // The room shrinks as the reply grows, so the offset stays. At 3928 none is left and the end is
  // at 3128, just 240 past the offset of 2888, which is not yet more than `JUMP_DISTANCE`.
  for (let height = 3200; height <= 3928; height += 104) {
    wait(200);
    resize(height);
    onContentInsetChange({ bottom: state.blank });
  }
  expect(state).toMatchObject({ offset: 2888, blank: 0 });
  expect(flags.awayFromEnd.get()).toBe(false);
  // One more point makes 241, and the button shows once it has been wanted for 150 ms.
  resize(3929);
  wait(150);
  expect(flags.awayFromEnd.get()).toBe(true);

  jumpToEnd();
  expect(flags.awayFromEnd.get()).toBe(false);
  expect(state.offset).toBe(3129);
});

it('brings a sent message to its place while rows above it still grow, and leaves it there', () => {
  const { placeSent, fly, anchorAt, state, resize, go, machine, wait, drag } = open();
  wait(3000);
  state.isWriting = true;
  const way = placeSent('sent', 3000, 3100, HEIGHT);
  fly(way.from, way.to, null);
  // The row moves down by 1000 during the glide, which is bent by as much instead of being started
  // again.
  anchorAt('sent', 4000);
  resize(4100);
  expect(state.shifts).toEqual([1000]);
  // The last bit came too late for the glide.
  anchorAt('sent', 4004);
  go(way.to + 1000);
  // The glide ended at 3888, but the row now asks for 4004 - 112 = 3892: the last 4 points are
  // made up at its end.
  machine.glideEnded(true);
  expect(state.offset).toBe(4004 - TOP - 12);
  anchorAt('sent', 4300);
  resize(4400);
  expect(state.offset).toBe(4300 - TOP - 12);

  // After a drag the view no longer rests at the message, so its row may move without taking the
  // view along.
  drag(1000);
  anchorAt('sent', 4500);
  resize(4600);
  expect(state.offset).toBe(1000);
});

// Rows and content report their changes separately, so the result must not depend on which comes
// first, nor on the preference for following.
it.each([
  { first: 'rows', autoScroll: false },
  { first: 'content', autoScroll: false },
  { first: 'rows', autoScroll: true },
  { first: 'content', autoScroll: true },
])('keeps a sent message in its place while rows above it go, told of the $first first, following $autoScroll', ({ first, autoScroll }) => {
  autoScrollPref.set(autoScroll);
  const { placeSent, fly, anchorAt, letGo, restsAtAnchor, state, resize, go, machine, flags, wait, drag } = open();
  wait(3000);
  state.isWriting = true;
  const way = placeSent('sent', 3000, 3100, HEIGHT);
  fly(way.from, way.to, null);
  resize(3100);
  expect([flags.rested.get(), restsAtAnchor()]).toEqual([null, false]);
  go(way.to);
  machine.glideEnded(true);
  expect([flags.rested.get(), restsAtAnchor()]).toEqual(['sent', true]);

  letGo();
  const told = [() => anchorAt('sent', 1000), () => resize(1100)];
  for (const tell of first === 'rows' ? told : told.reverse()) tell();
  wait(1000);
  // An offset of 888 lies below the 2400 where earlier messages are asked for, yet none are,
  // because the view rests at its anchor. The drag below ends that rest, and the request goes out.
  expect(state).toMatchObject({ offset: 1000 - TOP - 12, blank: 588, earlier: 0 });
  drag(500);
  expect(restsAtAnchor()).toBe(false);
  expect(state.earlier).toBe(1);
});

it('brings a sent message to rest below the window of a call, and leaves it there when that goes', () => {
  const { placeSent, anchorAt, waitsAt, flags, state, go, machine, wait } = open();
  wait(3000);
  callWindow.set({ most: 400, foot: () => 250 });
  const way = placeSent('sent', 3000, 3100, HEIGHT);
  // The window reaches down to 250, which is 150 below the top inset, so the message rests under
  // the window and not under the bars.
  expect(way.to).toBe(3000 - 250 - 12);
  go(way.to);
  // The window goes before the glide ends, so the place must come from what the anchor noted. The
  // room stays at 800 - 100 - 250 - 12 = 438.
  callWindow.set(null);
  machine.glideEnded(true);
  anchorAt('sent', 3000);
  expect(state).toMatchObject({ offset: way.to, blank: 438 });
  // What waits for the person has its end at the end of the view.
  waitsAt({ y: 3200, height: 200 }, false);
  expect(flags.full.get()).toBe(way.to + HEIGHT);
});

it('brings a sent message below the window of a call that comes or grows, unless somebody reads elsewhere', () => {
  const { placeSent, anchorAt, clearCall, state, go, machine, drag, wait } = open();
  // The call window is shared state: it is cleared even when an expectation fails, so that later
  // tests start without one.
  onTestFinished(() => callWindow.set(null));
  wait(3000);
  const way = placeSent('sent', 3000, 3100, HEIGHT);
  go(way.to);
  machine.glideEnded(true);
  anchorAt('sent', 3000);
  // The last step goes back to 160 and must not send the message up again. The offset expected
  // below, 2672, and the room, 372, are still those of 316.
  for (const foot of [160, 316, 160]) {
    callWindow.set({ most: 400, foot: () => foot });
    clearCall();
    const glide = state.glides.pop();
    if (!glide) continue;
    go(glide[1]);
    machine.glideEnded(true);
  }
  expect(state).toMatchObject({ offset: 3000 - 316 - 12, blank: 800 - 100 - 316 - 12 });

  drag(500);
  callWindow.set({ most: 400, foot: () => 400 });
  clearCall();
  expect(state).toMatchObject({ offset: 500, glides: [] });
});

it('shows the field that is written in, and not the end, when the keyboard comes', () => {
  const { onLayout, state, wait } = open();
  wait(3000);
  state.isWritten = true;
  // The end of the lower view would be 3000 - 500 = 2500. The offset stays at 2200, since the
  // field is shown instead, and just once.
  onLayout(HEIGHT - 300);
  wait(3000);
  expect(state).toMatchObject({ offset: 2200, shownField: 1 });
});

it.each([
  { reader: 'at the end', drags: false, glides: [[Number.NaN, 2888]] },
  { reader: 'further up', drags: true, glides: [] },
])('takes someone $reader along to a message whose turn has come: $glides.length times', ({ drags, glides }) => {
  // `await` can't be a variable's name in a module, so it is called on `scroll`.
  const { awaitedAt, state, drag, wait, ...scroll } = open();
  wait(3000);
  if (drags) drag(1000);
  // Nobody awaits this key, so it must start no glide. Only the row of `queued` does, towards 3000
  // - 100 - 12 = 2888.
  awaitedAt('other', 3000);
  scroll.await('queued');
  awaitedAt('queued', 3000);
  expect(state.glides).toEqual(glides);
});

it('brings an older question to the top whose reply is written anew, and follows no end from there', () => {
  const { placeSent, anchorAt, rowAt, showTurn, onContentInsetChange, state, resize, go, machine } = open();
  placeSent('last', 1200, 3000, HEIGHT);
  rowAt('asked', 1000);
  showTurn('asked', false);
  const rest = 1000 - TOP - ANCHOR_GAP;
  expect(state.glides).toEqual([[Number.NaN, rest]]);
  // The old reply is gone, and the few messages below leave room.
  resize(1300);
  expect(state.blank).toBe(HEIGHT - 300 - TOP - ANCHOR_GAP);
  onContentInsetChange({ bottom: state.blank });
  go(rest);
  machine.glideEnded(true);
  rowAt('asked', 1000);
  // The former anchor still reports its place, but it must not take the anchor back from `asked`.
  anchorAt('last', 1200);
  // At 1500 the remaining room of 188 still puts the end at 888. At 2500 the end is 1700 and is
  // not followed, although no reply counts as being written, which otherwise allows following.
  for (const height of [1500, 2500, 4000]) {
    resize(height);
    onContentInsetChange({ bottom: state.blank });
  }
  expect(state.offset).toBe(rest);
});

it('leaves no room under a message that could not be sent, and goes back to none before it', () => {
  const { placeSent, anchorAt, dropAnchorUnless, state, resize, wait } = open();
  wait(3000);
  placeSent('former', 2800, 2900, HEIGHT);
  placeSent('sent', 3000, 3100, HEIGHT);
  resize(3000);
  dropAnchorUnless((key) => key !== 'sent');
  // With `former` as the anchor again, the room would be 800 - 150 - 112 = 538 instead of 0.
  anchorAt('former', 2850);
  expect(state).toMatchObject({ blank: 0, offset: 2200, glides: [] });
});

it('leaves who reads further up there when a message could not be sent', () => {
  const { placeSent, dropAnchorUnless, state, drag } = open();
  placeSent('sent', 3000, 3100, HEIGHT);
  // The drag leaves the place of the message, so dropping the anchor takes away the room but
  // doesn't send the view to the end.
  drag(1000);
  dropAnchorUnless(() => false);
  expect(state).toMatchObject({ blank: 0, offset: 1000 });
});

// The end is followed when the preference is on or no reply is being written. Otherwise the view
// keeps its offset while the end moves on to 2300.
it.each([
  { setting: true, writing: true, follows: true },
  { setting: false, writing: false, follows: true },
  { setting: false, writing: true, follows: false },
])('follows a growing end: $follows, with the setting $setting and a reply being written $writing', ({ setting, writing, follows }) => {
  const { state, resize, wait } = open();
  wait(3000);
  autoScrollPref.set(setting);
  state.isWriting = writing;
  resize(3100);
  expect(state.offset).toBe(follows ? 2300 : 2200);
});

it('follows on after a drag that ends near the end, and only then', () => {
  const { state, resize, drag } = open();
  // 33 points short is just outside `END_SLOP`, so following stops. The second drag stops 32
  // short, which still counts as at the end.
  drag(2200 - 33);
  resize(3100);
  expect(state.offset).toBe(2167);
  drag(2300 - 32);
  resize(3200);
  expect(state.offset).toBe(2400);
});

it('leaves what the reader opens in its place, however long it grows', () => {
  const { state, flags, onHandled, resize, wait } = open();
  wait(3000);
  onHandled();
  // Each growth comes 1500 ms after the one before, within `OPENS_WITHIN`, and renews the press.
  // So even the last, 4500 ms after the press itself, is not followed.
  for (const height of [3300, 4000, 5000]) {
    wait(1500);
    resize(height);
  }
  wait(3000);
  expect(state.offset).toBe(2200);
  expect(flags.awayFromEnd.get()).toBe(true);
});

it('shows the question that comes after the one that was answered', () => {
  const { state, onHandled, resize, wait } = open();
  wait(3000);
  onHandled();
  // Shrinking ends the effect of the press. The growth 500 ms later would otherwise still count as
  // opened by the reader and would not be followed.
  resize(2800);
  wait(500);
  resize(3100);
  expect(state.offset).toBe(2300);
});

it('follows what a reply writes on after the reader has opened something small', () => {
  const { state, onHandled, resize, wait } = open();
  wait(3000);
  autoScrollPref.set(true);
  state.isWriting = true;
  onHandled();
  // While a reply is written a press counts for only 600 ms. This growth falls within that and
  // stays unfollowed, but the one 1000 ms later is the reply's own.
  resize(3080);
  expect(state.offset).toBe(2200);
  wait(1000);
  resize(3100);
  expect(state.offset).toBe(2300);
});

it('makes way for the keyboard when a reply that had run on is back at its reader', () => {
  const { state, onLayout, resize, wait } = open();
  wait(3000);
  state.isWriting = true;
  // Without the preference this growth is not followed, and the view is left 100 short of the end.
  // Once the content is back at 3000 it is at the end again, so the lower layout takes it to 3000
  // - 500 = 2500.
  resize(3100);
  resize(3000);
  onLayout(HEIGHT - 300);
  expect(state.offset).toBe(2500);
});

it('asks for earlier messages once for each change of the content, and not while it follows the end', () => {
  const { state, resize, drag, go } = open({ height: 1500 });
  // 600 is well within the reach of 2400, but without a drag or fling the view still counts as
  // following, which rules out asking.
  go(600);
  expect(state.earlier).toBe(0);
  drag(500);
  go(400);
  expect(state.earlier).toBe(1);
  // A change of the content allows the next request, which the scroll after it makes.
  resize(2500);
  go(1300);
  expect(state.earlier).toBe(2);
});

it('goes back to the end when the content shrinks past the view', () => {
  const { state, resize, drag } = open();
  drag(1500);
  resize(2000);
  // The content now ends at 2000 - 800 = 1200, above the offset of 1500.
  expect(state.offset).toBe(1200);
});

it('leaves it to the scroll view to rise with the keyboard', () => {
  const { state, onContentInsetChange, wait } = open();
  wait(3000);
  for (const progress of [0.5, 1]) {
    state.keyboard = { height: 300 * progress, progress };
    onContentInsetChange({ bottom: 300 * progress });
  }
  // With the keyboard open the end is at 2500. A chase of the machine's own would have landed
  // there at once, so 2200 shows that it started none.
  expect(state.offset).toBe(2200);
});

it('lets rows go at the top only while the person is at the end, not on the way back there', () => {
  const { followingEnd, flags, drag, go, jumpToEnd, state } = open();
  expect(followingEnd()).toBe(true);
  drag(500);
  expect(followingEnd()).toBe(false);
  // Chases no longer move the view, which holds it halfway between the press and the arrival.
  state.isFast = false;
  jumpToEnd();
  expect([followingEnd(), flags.returns.get()]).toEqual([false, 0]);
  // There the list is drawn anew, without them.
  go(2200);
  expect([followingEnd(), flags.returns.get()]).toEqual([true, 1]);
});

it('holds what waits for the person while a reply grows above it, unless they have gone on reading up there', () => {
  const { flags, state, waitsAt, resize, wait, go, drag, placeSent } = open();
  wait(3000);
  waitsAt({ y: 2700, height: 200 }, false);
  go(2200);
  expect(flags.holding.get()).toBe(false);
  state.isWriting = true;
  // Scrolling to the same offset moves nothing, but makes the machine look at the reply's state
  // again.
  go(2200);
  expect(flags.holding.get()).toBe(true);
  // The view moves along by itself, and nobody is left behind.
  waitsAt({ y: 2800, height: 200 }, true);
  resize(3100);
  expect([flags.holding.get(), flags.awayFromEnd.get()]).toEqual([true, false]);
  go(2300);
  // Nothing tells that the reply has ended.
  state.isWriting = false;
  // No event comes in this time, so the machine must notice the end of the reply by itself.
  wait(500);
  expect(flags.holding.get()).toBe(false);
  state.isWriting = true;
  go(2300);
  drag(1000);
  expect(flags.holding.get()).toBe(false);

  placeSent('sent', 3100, 3200, HEIGHT);
  // A sent message sets the end of the view anew: 3100 - 112 + 800 = 3788.
  expect(flags.full.get()).toBe(3100 - TOP - 12 + HEIGHT);
});
