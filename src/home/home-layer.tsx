import { useEffect, useLayoutEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedReaction, useAnimatedStyle } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useReducedMotion } from '@/foundation/reduced-motion';
import { useStore } from '@/foundation/store';
import { whenIdle } from '@/platform/idle';

import { canPullOver } from './chat-session';
import { NewThreadPage } from './layers/new-thread-page';
import { HomePage } from './page/home-page';
import type { Shell } from './shell';
import { useHomeRoom } from './shell-room';

/** In milliseconds: the page waits for a quiet moment to be drawn behind a thread, but not longer than this. */
const READY_PATIENCE = 2000;
/** How far below its place the page of a new chat starts, in points. */
const RISE = 14;

interface Props {
  shell: Shell;
  /** The first message is on its way. */
  isLeaving: boolean;
}

/** The page of a new chat. While something else is open it waits at the edge, to be pulled in. */
export function HomeLayer({ shell, isLeaving }: Props) {
  const { isHomeReady, isHomeOver, endTurn } = shell;
  const { pull } = shell.drawer;
  const isPeeking = canPullOver(useStore(shell.session.chat));
  const isReady = useStore(isHomeReady);

  useLayoutEffect(() => {
    if (isPeeking) isHomeOver.set(true);
    else endTurn();
  }, [isPeeking, isHomeOver, endTurn]);

  const waits = isPeeking && !isReady;
  useEffect(() => (waits ? whenIdle(() => isHomeReady.set(true), READY_PATIENCE) : undefined), [waits, isHomeReady]);
  useAnimatedReaction(
    () => waits && pull.get() > 0,
    (isPulled) => {
      if (isPulled) scheduleOnRN(isHomeReady.set, true);
    },
  );

  return waits ? null : <HomeCard shell={shell} isPeeking={isPeeking} isLeaving={isLeaving} />;
}

function HomeCard({ shell, isPeeking, isLeaving }: Props & { isPeeking: boolean }) {
  const { session, drawer, freshChat, isHomeOver, composer, composerFocus } = shell;
  const { temporary } = useStore(session.chat);
  const { current, next } = useStore(session.greetings);
  const room = useHomeRoom(shell, isLeaving);

  const isReduced = useReducedMotion();
  const arriving = useAnimatedStyle(() => {
    const arrived = freshChat.arrive.get();
    return { opacity: arrived, transform: [{ translateY: isReduced ? 0 : (1 - arrived) * RISE }] };
  });

  return (
    <Animated.View pointerEvents="box-none" style={[StyleSheet.absoluteFill, arriving]}>
      <NewThreadPage pull={drawer.pull} isCard={isHomeOver} isPeeking={isPeeking} isLeaving={isLeaving}>
        <HomePage
          {...room}
          greeting={isPeeking ? next : current}
          temporary={temporary}
          composerFocus={composerFocus}
          leaving={isLeaving}
          onPickSuggestion={(prompt) => composer.current?.fill(prompt)}
        />
      </NewThreadPage>
    </Animated.View>
  );
}
