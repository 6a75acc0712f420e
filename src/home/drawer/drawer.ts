import { Gesture } from 'react-native-gesture-handler';
import { cancelAnimation, makeMutable, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { PAGE, type Page } from '@/app-state/shell-geometry';
import { wayAtStart } from '@/controls/slide-gestures';
import { throwSpeed, trackTo, type Track } from '@/controls/throw-speed';
import { clamp } from '@/foundation/clamp';
import { commit, ratchet } from '@/foundation/haptics';
import { ignoreRelease } from '@/platform/taps';

import { pullFeedback, pullThreshold } from './pull-feedback';
import { pageAfter, turnsIntoChat } from './release';

/** A page is reached when the drawer is this near to it, and the pull's end when this share of the way is left. */
export const ARRIVED = 0.005;

/** In points: a finger that moves further sideways has the drawer, one that moves further up or down never gets it. */
const SLOP = 14;

const SETTLE = { mass: 1, stiffness: 230, damping: 27 };
const DRAWER_SETTLE = { ...SETTLE, overshootClamping: true };

/** What the drawer moves in. */
export interface DrawerFrame {
  /** Of the window. */
  width: number;
  /** How far a finger drags the drawer from one page to the other. */
  travel: number;
  /** Where the chat begins while the thread list is docked beside it. Then there is nothing to slide, only to pull. */
  dockedEdge: number | null;
  /** A new chat can be pulled in. */
  canPull: boolean;
}

/** Called on the script thread. They stay the same as long as the drawer lives. */
interface DrawerEvents {
  /** A release sent the drawer to another page than the one it was headed for. */
  onPage: (page: Page) => void;
  /** The drawer stands on this page. May be told again. */
  onSettle: (page: Page) => void;
  /** The pull turns into a new chat. */
  onPullCommit: () => void;
  /** That new chat has come all the way in. */
  onPullRelease: () => void;
  /** A drag begins on this page. */
  onLeave: (page: Page) => void;
}

export type Drawer = ReturnType<typeof createDrawer>;

/**
 * The chat screen's one sideways drag: to the right it brings the thread list out, to the left a new chat in. It all
 * happens on the UI thread, so nothing has to be drawn anew while a finger moves.
 */
export function createDrawer(events: DrawerEvents) {
  const { onPage, onPullCommit, onPullRelease, onLeave } = events;

  const frame = makeMutable<DrawerFrame>({ width: 0, travel: 0, dockedEdge: null, canPull: false });
  /** From 0, the threads page, to 1, the chat page. */
  const progress = makeMutable<number>(PAGE.chat);
  /** How far the new chat's page has been pulled in, in points. A spring may take it beyond the window's width. */
  const pull = makeMutable(0);
  /** A finger has the drawer. */
  const held = makeMutable(false);
  /** The page to which the drawer was last sent. */
  const headed = makeMutable<Page>(PAGE.chat);
  /** Where the drawer stood when the drag began. Null while there is none, or it began on the docked list. */
  const start = makeMutable<number | null>(null);
  /** Where the finger came down, and how far it was when the drag began. */
  const down = makeMutable(0);
  const ahead = makeMutable(0);
  /** A drag has begun that hasn't moved anything yet. */
  const waits = makeMutable(false);
  const track = makeMutable<Track>([]);
  /** A new chat whose page comes in by itself is out of the finger's hands until its spring has ended. */
  const arrival = makeMutable<'none' | 'coming' | 'told'>('none');

  function begin(x: number) {
    'worklet';
    const { dockedEdge } = frame.get();
    if (dockedEdge !== null) {
      start.set(x < dockedEdge ? null : PAGE.chat);
      return;
    }
    held.set(true);
    cancelAnimation(progress);
    const from = progress.get();
    start.set(from);
    if (from >= 0.99) scheduleOnRN(onLeave, PAGE.chat);
    else if (from <= 0.01) scheduleOnRN(onLeave, PAGE.threads);
  }

  function move(distance: number, mayPull: boolean) {
    'worklet';
    const { width, travel, dockedEdge, canPull } = frame.get();
    const from = start.get();
    if (from === null || travel <= 0) return;
    const raw = from - distance / travel;
    if (dockedEdge === null) progress.set(clamp(raw));
    if (arrival.get() !== 'none') return;

    const before = pull.get();
    // What puts the list away ends with the chat, however far it goes.
    const next = mayPull && canPull && from > 0.5 ? clamp((raw - PAGE.chat) * travel, 0, width) : 0;
    const cue = pullFeedback(before, next, pullThreshold(width));
    if (cue === 'commit') scheduleOnRN(commit);
    else if (cue) scheduleOnRN(ratchet, cue === 'firm');
    pull.set(next);
  }

  /** Tells once of each new chat that it has come in: when it looks so, or when its spring was stopped before. */
  function arrive() {
    'worklet';
    if (arrival.get() !== 'coming') return;
    arrival.set('told');
    scheduleOnRN(onPullRelease);
  }

  function turnIntoChat(width: number, speed: number) {
    'worklet';
    // A pull that was flung in has not crossed the threshold under the finger.
    if (pull.get() < pullThreshold(width)) scheduleOnRN(commit);
    scheduleOnRN(onPullCommit);
    arrival.set('coming');
    pull.set(
      withSpring(width, { ...SETTLE, velocity: speed }, () => {
        'worklet';
        arrive();
        arrival.set('none');
      }),
    );
  }

  /** `speed` is the finger's to the right, in points a second. */
  function end(speed: number) {
    'worklet';
    const { width, travel, dockedEdge } = frame.get();
    const from = start.get();
    if (from === null) return;
    start.set(null);
    held.set(false);

    const turned = turnsIntoChat(pull.get(), width, -speed);
    if (arrival.get() === 'none') {
      if (turned) turnIntoChat(width, -speed);
      else if (pull.get() > 0) pull.set(withSpring(0, { ...SETTLE, velocity: -speed }));
    }
    if (dockedEdge !== null) return;
    if (turned && speed <= 0 && progress.get() === PAGE.chat && headed.get() === PAGE.chat) return;

    const page = pageAfter(from, progress.get(), speed);
    progress.set(withSpring(page, { ...DRAWER_SETTLE, velocity: -speed / Math.max(travel, 1) }));
    if (page === headed.get()) return;
    headed.set(page);
    scheduleOnRN(onPage, page);
  }

  /** The browser has taken the finger for its own scrolling: nobody has let go of anything. */
  function giveUp() {
    'worklet';
    const from = start.get();
    if (from === null) return;
    start.set(null);
    held.set(false);
    if (arrival.get() === 'none' && pull.get() > 0) pull.set(withSpring(0, SETTLE));
    if (frame.get().dockedEdge === null) progress.set(withSpring(headed.get(), DRAWER_SETTLE));
  }

  function takeUp() {
    'worklet';
    if (!waits.get()) return;
    waits.set(false);
    begin(down.get());
    move(ahead.get(), true);
  }

  const gesture = Gesture.Pan()
    .activeOffsetX([-SLOP, SLOP])
    .failOffsetY([-SLOP, SLOP])
    .onBegin(({ absoluteX: x, absoluteY: y }) => {
      down.set(x);
      track.set(trackTo([], { x, y }));
    })
    .onStart(({ absoluteX: x, absoluteY: y }) => {
      // A mouse lets go of what it has dragged with a click on what it began on.
      scheduleOnRN(ignoreRelease);
      ahead.set(wayAtStart(down.get(), x, SLOP));
      track.set(trackTo(track.get(), { x, y }));
      // Where a browser takes the finger to scroll a table, the drag begins and ends at once. A page that moves then
      // keeps the table from scrolling.
      waits.set(true);
    })
    .onUpdate(({ translationX, absoluteX: x, absoluteY: y }) => {
      // The first one comes with the start.
      if (translationX === 0 && waits.get()) return;
      takeUp();
      track.set(trackTo(track.get(), { x, y }));
      move(ahead.get() + translationX, true);
    })
    // From few moves a browser guesses a speed, often one to the other side.
    .onEnd((_, isLetGo) => {
      if (!isLetGo) {
        waits.set(false);
        giveUp();
        return;
      }
      takeUp();
      end(throwSpeed(track.get()).x);
    });

  /**
   * Two fingers on a trackpad slide the list, too. They pull no new chat in: a reader's fingers slip sideways all the
   * time, and fast.
   */
  const swipe = { onStart: begin, onMove: (distance: number) => move(distance, false), onEnd: end };

  return { events, frame, progress, pull, held, headed, gesture, swipe, arrive };
}

/** Sends the drawer to a page. */
export function sendDrawer({ headed, progress }: Drawer, page: Page): void {
  headed.set(page);
  progress.set(withSpring(page, DRAWER_SETTLE));
}
