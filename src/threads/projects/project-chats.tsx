import { useMemo } from 'react';
import { FlatList, Keyboard, View } from 'react-native';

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

const keyOf = ({ id }: ThreadSummary) => id;

export function ProjectChats({ projectId, bottomInset, inset }: Props) {
  const chats = useProjectChats(projectId);
  const running = useRunningThreadIds();
  const today = useToday();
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
      <FlatList
        data={chats}
        keyExtractor={keyOf}
        renderItem={({ item }) => (
          <ThreadListRow thread={item} active={false} running={running.has(item.id)} indented={false} today={today} menuButton />
        )}
        initialNumToRender={FIRST_ROWS}
        windowSize={DRAWN_SCREENS}
        style={scrollsDown}
        contentInsetAdjustmentBehavior="never"
        onScrollBeginDrag={Keyboard.dismiss}
        keyboardShouldPersistTaps="handled"
        scrollIndicatorInsets={{ bottom: bottomInset }}
        contentContainerStyle={{ paddingHorizontal: inset, paddingBottom: bottomInset }}
      />
    </MarkedThreads>
  );
}
