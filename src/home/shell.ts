import type { ConvexReactClient } from 'convex/react';
import { createRef } from 'react';
import { Keyboard } from 'react-native';
import { makeMutable, withSpring } from 'react-native-reanimated';

import { dockHeight } from '@/app-state/dock-height';
import { holdForOpen } from '@/app-state/open-hold';
import { noteMove } from '@/app-state/place';
import { openScreen } from '@/app-state/screens';
import { DOCK_BAR_HEIGHT, PAGE, type Page } from '@/app-state/shell-geometry';
import { TAP } from '@/composer/metrics';
import { openUpgrade } from '@/composer/open-screens';
import type { ComposerHandle } from '@/composer/use-composer-handle';
import type { LibraryPick } from '@/foundation/backend/library-pick';
import { detent } from '@/foundation/haptics';
import { spring } from '@/foundation/motion';
import { createStore } from '@/foundation/store';
import { focusForm, isTypedOn, newestForm } from '@/secure/open-forms';
import { pendingSendsOf } from '@/thread-data/chat-book';
import { lockOf } from '@/thread-data/locks';
import { realKeyboard } from '@/platform/real-keyboard';

import type { ChatSession, OpenChat } from './chat-session';
import { createDrawer, sendDrawer } from './drawer/drawer';
import { createFreshChatMotion } from './fresh-chat-motion';
import { createSay } from './say-in-chat';

/** In points, as the composer reports them. */
interface ComposerHeights {
  all: number;
  /** Of the text field alone. */
  field: number;
  /** Of the question that it shows. */
  question: number;
}

export type Shell = ReturnType<typeof createShell>;

/**
 * What the home screen's parts share, and what happens when the person moves between chats. It lives as long as the
 * screen. The parts follow the stores they need, so that little is drawn anew; what moves is an animated value.
 */
export function createShell(client: ConvexReactClient, session: ChatSession) {
  const { chat } = session;

  /** The page that the drawer is on its way to, and the one that it stands on. */
  const heading = createStore<Page>(PAGE.chat);
  const page = createStore<Page>(PAGE.chat);
  heading.subscribe(noteMove);
  let front = chat.get().key;
  chat.subscribe(() => {
    const { key } = chat.get();
    // A fresh chat that gets its thread is still the same one.
    if (key !== front) noteMove();
    front = key;
  });

  const composer = createRef<ComposerHandle>();
  const composerHeights = createStore<ComposerHeights>({ all: DOCK_BAR_HEIGHT, field: TAP, question: 0 });
  const composerFocus = createStore(false);
  /** The height that the plan above the composer sets out for, and the room that it takes as it moves. */
  const planHeight = createStore(0);
  const planRoom = makeMutable(0);
  const noteDock = () => dockHeight.set(composerHeights.get().all + planHeight.get());
  composerHeights.subscribe(noteDock);
  planHeight.subscribe(noteDock);
  /** When something asked for the composer to be focused, as soon as no screen lies over this one. */
  const focusAsked = createStore<number | null>(null);

  /** A new chat is being pulled in by itself: the bars already show it. */
  const isTurning = createStore(false);
  /** The thread that fades while a new chat takes its place. */
  const outgoing = createStore<OpenChat | null>(null);
  /** The page of a new chat stays drawn while a thread is open, ready to be pulled in. */
  const isHomeReady = createStore(false);
  /** That page is a card over the thread, as far as it is pulled in. Else it fills the window. */
  const isHomeOver = makeMutable(false);
  const freshChat = createFreshChatMotion();

  /** The pull was let go far enough in, and its new chat has not begun yet. */
  let isPulledIn = false;

  const drawer = createDrawer({
    onPage(next) {
      detent();
      heading.set(next);
    },
    onSettle: page.set,
    onPullCommit() {
      isPulledIn = true;
      isTurning.set(true);
    },
    async onPullRelease() {
      if (!isPulledIn) return;
      isPulledIn = false;
      if (!(await session.startNewChat())) givePullBack();
    },
    onLeave(left) {
      if (left === PAGE.chat) composer.current?.blur();
      else Keyboard.dismiss();
    },
  });
  const { pull, held, progress } = drawer;

  /** The drawer stands still, and away from the chat. */
  const isChatFree = () => !held.get() && progress.get() >= PAGE.chat - 0.01;

  /** The person stays in the chat that the pulled page was to replace. */
  function givePullBack() {
    isTurning.set(false);
    pull.set(withSpring(0, spring.glide));
  }

  function dropPull() {
    if (!isPulledIn) return;
    isPulledIn = false;
    isTurning.set(false);
    pull.set(0);
  }

  /** Once the chat is a new one, its page is simply there. */
  function endTurn() {
    pull.set(0);
    isHomeOver.set(false);
    isTurning.set(false);
  }

  function showPage(next: Page, isFelt = false) {
    if (next !== heading.get()) {
      if (heading.get() === PAGE.threads) Keyboard.dismiss();
      if (isFelt) detent();
      heading.set(next);
    }
    sendDrawer(drawer, next);
  }

  return {
    session,
    heading,
    page,
    composer,
    composerHeights,
    composerFocus,
    planHeight,
    planRoom,
    focusAsked,
    isTurning,
    outgoing,
    isHomeReady,
    isHomeOver,
    freshChat,
    drawer,
    isChatFree,

    endTurn,

    openList() {
      composer.current?.blur();
      showPage(PAGE.threads, true);
    },

    closeList: () => showPage(PAGE.chat, true),

    isTemporary: (threadId: string) => chat.get().temporary && chat.get().threadId === threadId,

    async openThread(threadId: string, hasAgreed = false) {
      dropPull();
      const isFromList = heading.get() === PAGE.threads;
      // It may be the one that is still fading.
      outgoing.set(null);
      const opening = session.openThread(threadId, hasAgreed);
      if (typeof opening !== 'string') {
        if (!(await opening)) return false;
      } else if (opening === 'opened' && isFromList) holdForOpen();
      showPage(PAGE.chat);
      return true;
    },

    notePlace() {
      const [there, facing] = [chat.get(), heading.get()];
      const hasBegun = () => composerFocus.get() || pendingSendsOf(there.key).length > 0;
      return () => chat.get() === there && heading.get() === facing && !hasBegun();
    },

    async startNewChat() {
      const wasPulledIn = isPulledIn;
      isPulledIn = false;
      const current = chat.get();
      if (!wasPulledIn && current.threadId !== null && !current.temporary) {
        outgoing.set(current);
        freshChat.start();
      }
      if (await session.startNewChat()) showPage(PAGE.chat);
      else if (wasPulledIn) givePullBack();
    },

    async openProject(projectId: string, { compose = false } = {}) {
      dropPull();
      if (!(await session.openProject(projectId))) return;
      showPage(PAGE.chat, true);
      if (compose) focusAsked.set(performance.now());
    },

    forgetProject: session.forgetProject,

    say: createSay(client, session),

    attachFromLibrary: (picks: readonly LibraryPick[]) => composer.current?.attach(picks) ?? [],

    async askAbout(pick: LibraryPick) {
      // A locked thread that isn't open has no composer.
      if (lockOf(client, chat.get().threadId) === 'shut') await session.startNewChat();
      composer.current?.askAbout(pick);
      showPage(PAGE.chat);
      focusAsked.set(performance.now());
    },

    openPlans: openUpgrade,

    openAccount: () => openScreen('settings'),

    focusComposer: () => composer.current?.focus(),

    /** At a desk one just types, whatever was pressed last. */
    takeStrayKey() {
      if (heading.get() !== PAGE.chat) return;
      const form = newestForm();
      if (form) focusForm(form);
      else if (!isTypedOn(null)) composer.current?.focus();
    },

    composerGrew(all: number, field: number, question: number) {
      composerHeights.set({ all, field, question });
    },

    /** The field may not be focused while the drawer moves: a phone's keyboard would come up under it. */
    composerFocused(isFocused: boolean) {
      if (isFocused && !isChatFree() && !realKeyboard.isUsed()) composer.current?.blur();
      else composerFocus.set(isFocused);
    },
  };
}
