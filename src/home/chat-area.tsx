import { usePathname } from 'expo-router';
import { useEffect, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { PAGE, useDockBottom } from '@/app-state/shell-geometry';
import { useCallCovers } from '@/app-state/voice-call';
import { Composer } from '@/composer/composer';
import { clamp } from '@/foundation/clamp';
import { useStore } from '@/foundation/store';
import { useTheme } from '@/foundation/theme/theme';
import { ReachableView } from '@/platform/reachable-view';
import { clipped } from '@/platform/styles';
import { useThreadRunning } from '@/thread-data/thread-running';
import { useLock } from '@/thread-data/use-lock';
import { useWritingInstructions } from '@/threads/projects/writing-instructions';

import { PlanIsland } from './island/plan-island';
import { ChatPages } from './chat-pages';
import { LaunchRise } from './launch-rise';
import { ComposerDock } from './layers/composer-dock';
import { DockAway } from './layers/dock-away';
import type { Shell } from './shell';

/** While the thread list covers it, the chat stands this share of the window aside, and is this much smaller. */
const RECEDE_SHIFT = 0.045;
const RECEDE_SCALE = 0.95;

/** The chat with its composer. It recedes as the thread list comes out. */
export function ChatArea({ shell }: { shell: Shell }) {
  const { width } = useWindowDimensions();
  const { colors, pictured } = useTheme();
  const { progress } = shell.drawer;
  const recede = useAnimatedStyle(() => {
    const covered = clamp(PAGE.chat - progress.get());
    return {
      transform: [{ translateX: covered * width * RECEDE_SHIFT }, { scale: 1 - covered * (1 - RECEDE_SCALE) }],
    };
  });

  return (
    <Animated.View style={[styles.area, !pictured && { backgroundColor: colors.background }, recede]}>
      <Uncovered shell={shell}>
        <ChatPages shell={shell} />
        <Dock shell={shell} />
      </Uncovered>
    </Animated.View>
  );
}

/** Keeps keys and screen readers out of the chat while the thread list covers it. */
function Uncovered({ shell, children }: { shell: Shell; children: ReactNode }) {
  const isChatOpen = useStore(shell.heading) === PAGE.chat;
  return (
    <ReachableView isReachable={isChatOpen} style={StyleSheet.absoluteFill}>
      {children}
    </ReachableView>
  );
}

function Dock({ shell }: { shell: Shell }) {
  const { composer, session, isTurning, outgoing } = shell;
  const { key, threadId, projectId, temporary } = useStore(session.chat);
  const { running, stop } = useThreadRunning(key, threadId);
  const isAlreadyNew = useStore(isTurning);
  const leaving = useStore(outgoing)?.threadId ?? null;
  const restingBottom = useDockBottom();

  const isGated = useLock(threadId) === 'shut';
  const isWriting = useWritingInstructions();
  const isAway = isGated || isWriting;
  const isListOpen = useStore(shell.heading) !== PAGE.chat;
  const isBelowScreen = usePathname() !== '/';
  const isCovered = useCallCovers() || isListOpen || isBelowScreen;
  useEffect(() => {
    if (isGated) composer.current?.blur();
  }, [isGated, composer]);

  return (
    <LaunchRise from={14} order={2} style={StyleSheet.absoluteFill}>
      <DockAway away={isAway}>
        <ComposerDock restingBottom={restingBottom}>
          <PlanIsland chatKey={key} threadId={threadId} room={shell.planRoom} onHeightChange={shell.planHeight.set} />
          <Composer
            ref={composer}
            onSend={session.send}
            running={running && !isAlreadyNew}
            onStop={stop}
            onFocusChange={shell.composerFocused}
            onHeightChange={shell.composerGrew}
            temporary={temporary}
            threadId={threadId}
            projectId={projectId}
            chatKey={key}
            leaving={leaving}
            away={isAway || isCovered}
          />
        </ComposerDock>
      </DockAway>
    </LaunchRise>
  );
}

const styles = StyleSheet.create({ area: { ...StyleSheet.absoluteFill, ...clipped } });
