import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { FlatList, Keyboard, View } from 'react-native';

import { ROW_ESTIMATE } from '@/controls/list-metrics';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { spacing } from '@/foundation/theme/tokens';
import { useToday } from '@/foundation/use-today';
import { scrollsDown } from '@/platform/styles';
import { useRunningThreadIds } from '@/thread-data/thread-marks';
import { useThreadSummaries, type ThreadSummary } from '@/thread-data/thread-summaries';

import { MarkedThreads } from '../marked-threads';
import { ThreadListRow } from '../row/thread-list-row';
import { useWaitingChats } from '../use-waiting-chats';
import { EmptyCard } from './empty-card';

/** The threads of a project, the latest first. Undefined while they load. */
export function useProjectChats(projectId: string): readonly ThreadSummary[] | undefined {
  const threads = useThreadSummaries();
  const waiting = useWaitingChats();
  return useMemo(
    () =>
      threads &&
      [...waiting, ...threads].filter(({ folderId }) => folderId === projectId).sort((one, other) => other.updatedAt - one.updatedAt),
    [threads, waiting, projectId],
  );
}

interface Props {
  projectId: string;
  /** Room for the composer. */
  bottomInset: number;
  /** From the chat's edges to its column. */
  inset: number;
}

const FIRST_ROWS = 14;
/** As many screens of rows are kept drawn. */
const DRAWN_SCREENS = 7;

/** How far the chats of each project are scrolled. Whoever comes back from one of them finds the others where they were. */
const scrolled = new Map<string, number>();
forgetOnSignOut('how far projects are scrolled', () => scrolled.clear());

/** A chat that comes above those in view moves none, unless the list stands at its top. */
const STAYS = { minIndexForVisible: 0, autoscrollToTopThreshold: 1 };

const keyOf = ({ id }: ThreadSummary) => id;

export function ProjectChats({ projectId, bottomInset, inset }: Props) {
  const chats = useProjectChats(projectId);
  if (!chats) return null;
  if (chats.length === 0) {
    return (
      <View style={{ paddingHorizontal: inset + spacing.lg, paddingTop: spacing.sm }}>
        <EmptyCard
          title="No chats yet"
          detail="Start one below. Every chat here can see the project’s files and instructions."
        />
      </View>
    );
  }
  return (
    <MarkedThreads>
      <ChatList key={projectId} projectId={projectId} chats={chats} inset={inset} bottomInset={bottomInset} />
    </MarkedThreads>
  );
}

function ChatList({ projectId, chats, bottomInset, inset }: Props & { chats: readonly ThreadSummary[] }) {
  const running = useRunningThreadIds();
  const today = useToday();
  const list = useRef<FlatList<ThreadSummary>>(null);
  const [begin] = useState(() => scrolled.get(projectId) ?? 0);
  useLayoutEffect(() => {
    if (begin > 0) list.current?.scrollToOffset({ offset: begin, animated: false });
  }, [begin]);
  return (
    <FlatList
      ref={list}
      data={chats}
      keyExtractor={keyOf}
      renderItem={({ item }) => (
        <ThreadListRow thread={item} active={false} running={running.has(item.id)} indented={false} today={today} menuButton />
      )}
      initialNumToRender={FIRST_ROWS + Math.ceil(begin / ROW_ESTIMATE)}
      windowSize={DRAWN_SCREENS}
      style={scrollsDown}
      onScroll={({ nativeEvent }) => {
        // A browser tells of the end of a scroll a little later, and of a list that has gone that it is at its top.
        if (list.current) scrolled.set(projectId, nativeEvent.contentOffset.y);
      }}
      scrollEventThrottle={16}
      // Browsers do so by themselves.
      maintainVisibleContentPosition={STAYS}
      contentInsetAdjustmentBehavior="never"
      onScrollBeginDrag={Keyboard.dismiss}
      keyboardShouldPersistTaps="handled"
      scrollIndicatorInsets={{ bottom: bottomInset }}
      contentContainerStyle={{ paddingHorizontal: inset, paddingBottom: bottomInset }}
    />
  );
}
