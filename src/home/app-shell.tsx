import { useConvex } from 'convex/react';
import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';

import { PAGE, useShellFrame, type Page } from '@/app-state/shell-geometry';
import { setThreadHost } from '@/app-state/thread-host';
import { ChatCover, ShellTopBar } from '@/chat/thread/thread-view';
import { TranscriptWarmer } from '@/chat/transcript-warmer';
import { FileViewerHost } from '@/files/file-viewer-host';
import { useKeyboardLiftSource } from '@/foundation/keyboard-lift';
import { createStore, useStore } from '@/foundation/store';
import { useColors } from '@/foundation/theme/theme';
import { PagerGestureContext } from '@/foundation/visibility';
import { forgetAllKeys } from '@/locked/thread-keys';
import { ImageViewerHost } from '@/media/viewer/image-viewer-host';
import { onBackButton } from '@/platform/back-button';
import { useMouseSelection } from '@/platform/mouse-selection';
import { onStrayKey } from '@/platform/stray-keys';
import { clipped } from '@/platform/styles';
import { useWheelSwipe } from '@/platform/wheel-swipe';
import { PullViewerHost } from '@/pulls/pull-viewer-host';
import { SourcesViewerHost } from '@/reply/steps/sources-viewer-host';

import { ChatArea } from './chat-area';
import { canPullOver } from './chat-session';
import { useDrawer } from './drawer/use-drawer';
import { useFocusAfterSheet } from './focus-after-sheet';
import { HighlightHost } from './highlight-host';
import { LaunchRise } from './launch-rise';
import { ChatGround } from './layers/chat-ground';
import { ChatVeil } from './layers/chat-veil';
import { ThreadsDrawer } from './layers/threads-drawer';
import { WallpaperBackdrop } from './page/wallpaper-backdrop';
import { createShell, type Shell } from './shell';
import { useChatSession } from './use-chat-session';

/** The home screen: the open chat, the thread list, and the way between them. */
export function AppShell() {
  const client = useConvex();
  const session = useChatSession();
  const [shell] = useState(() => createShell(client, session));
  useKeyboardLiftSource();
  useEffect(() => setThreadHost(shell), [shell]);
  useEffect(() => forgetAllKeys, []);

  return (
    <>
      <DrawerPan shell={shell}>
        <WallpaperBackdrop />
        <ChatGround />
        <ChatArea shell={shell} />
        <Bar shell={shell} />
        <ChatVeil progress={shell.drawer.progress} />
        <ChatCover heading={shell.heading} onClose={shell.closeList} />
        <List shell={shell} />
      </DrawerPan>
      <TranscriptWarmer />
      <HighlightHost />
      <FileViewerHost />
      <ImageViewerHost />
      <PullViewerHost />
      <SourcesViewerHost />
      <ComposerWaker shell={shell} />
      <BackToChat shell={shell} />
    </>
  );
}

/** Carries the drawer's drag. What scrolls sideways in it can hold the drawer off. */
function DrawerPan({ shell, children }: { shell: Shell; children: ReactNode }) {
  const { drawer, heading, page } = shell;
  const { width } = useWindowDimensions();
  const { docked, left, list } = useShellFrame();
  const canPull = canPullOver(useStore(shell.session.chat));
  const colors = useColors();
  useDrawer(drawer, { width, travel: list, dockedEdge: docked ? left : null, canPull });

  useLayoutEffect(() => {
    if (!docked) return;
    heading.set(PAGE.chat);
    page.set(PAGE.chat);
  }, [docked, heading, page]);

  const view = useRef<View>(null);
  useWheelSwipe(view, drawer.swipe);
  useMouseSelection(view);

  return (
    <PagerGestureContext value={drawer.gesture}>
      <GestureDetector gesture={drawer.gesture} touchAction="pan-y">
        <View ref={view} collapsable={false} style={[styles.screen, { backgroundColor: colors.background }]}>
          {children}
        </View>
      </GestureDetector>
    </PagerGestureContext>
  );
}

function Bar({ shell }: { shell: Shell }) {
  const { docked } = useShellFrame();
  const { threadId, temporary } = useStore(shell.session.chat);
  const isTurning = useStore(shell.isTurning);
  return (
    <LaunchRise from={-10} order={1} style={StyleSheet.absoluteFill}>
      <ShellTopBar
        heading={shell.heading}
        docked={docked}
        temporary={temporary}
        threadId={isTurning || temporary ? null : threadId}
        onThreadRemoved={shell.session.forgetThread}
        onOpenList={shell.openList}
        onNewThread={shell.startNewChat}
        onToggleTemporary={shell.session.toggleTemporary}
      />
    </LaunchRise>
  );
}

/** A list beside the chat is always in view. */
const alwaysListed = createStore<Page>(PAGE.threads);

function List({ shell }: { shell: Shell }) {
  const { docked, list } = useShellFrame();
  const { key, threadId, temporary } = useStore(shell.session.chat);
  return (
    <ThreadsDrawer
      width={list}
      docked={docked}
      page={docked ? alwaysListed : shell.page}
      progress={shell.drawer.progress}
      activeThreadId={temporary ? null : (threadId ?? key)}
      onOpenThread={shell.openThread}
      onThreadRemoved={shell.session.forgetThread}
      onOpenAccount={shell.openAccount}
      onNewThread={shell.startNewChat}
    />
  );
}

function ComposerWaker({ shell }: { shell: Shell }) {
  useFocusAfterSheet(shell);
  // The field isn't focused before somebody types: that hides the suggestions.
  useEffect(() => onStrayKey(shell.takeStrayKey), [shell]);
  return null;
}

/** The back button leaves the thread list before it leaves the app. */
function BackToChat({ shell: { heading, closeList } }: { shell: Shell }) {
  const isListed = useStore(heading) === PAGE.threads;
  useFocusEffect(
    useCallback(() => {
      if (!isListed) return;
      return onBackButton(() => {
        closeList();
        return true;
      });
    }, [isListed, closeList]),
  );
  return null;
}

const styles = StyleSheet.create({ screen: { flex: 1, ...clipped } });
