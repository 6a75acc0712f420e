import { memo } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { PAGE, type Page } from '@/app-state/shell-geometry';
import { useStore, type Store } from '@/foundation/store';
import { PageHeardContext } from '@/foundation/visibility';

import { ThreadPage, type ThreadPageProps } from './thread-page';
import { TopBar, type TopBarProps } from './top-bar';
import { ViewBoundary } from './view-boundary';

type Following = Pick<Store<Page>, 'get' | 'subscribe'>;

/** A chat that fills its parent. */
export function ThreadView(props: ThreadPageProps) {
  return (
    <View style={styles.fill}>
      <PageHeardContext value={props.visible ?? true}>
        <ViewBoundary bottomInset={props.bottomInset}>
          <ThreadPage {...props} />
        </ViewBoundary>
      </PageHeardContext>
    </View>
  );
}

interface ChatThreadProps extends Omit<ThreadPageProps, 'visible' | 'underList'> {
  /** The page that the drawer stands on. */
  page: Following;
  /** The page that it is on its way to. */
  heading: Following;
}

/** The shell's chat. Of the drawer it follows only what changes it. */
export const ChatThread = memo(function ChatThread({ page, heading, ...props }: ChatThreadProps) {
  const settled = useStore(page);
  const isLeaving = useStore(heading) === PAGE.threads;
  return <ThreadView {...props} visible={settled === PAGE.chat} underList={settled === PAGE.threads && isLeaving} />;
});

/** Lies over the chat while the thread list is open: a tap brings the chat back. */
export const ChatCover = memo(function ChatCover({ heading, onClose }: { heading: Following; onClose: () => void }) {
  const isListOpen = useStore(heading) === PAGE.threads;
  return (
    <Pressable
      role="button"
      aria-label="Back to Chat"
      aria-hidden={!isListOpen}
      disabled={!isListOpen}
      onPress={onClose}
      style={[styles.cover, !isListOpen && styles.untouchable]}
    />
  );
});

interface ShellTopBarProps extends Omit<TopBarProps, 'hidden'> {
  heading: Following;
  /** The thread list stands beside the chat. */
  docked: boolean;
}

/** The top bar, which gives way to the thread list. */
export const ShellTopBar = memo(function ShellTopBar({ heading, docked, ...bar }: ShellTopBarProps) {
  const isListOpen = useStore(heading) === PAGE.threads;
  return <TopBar {...bar} hidden={!docked && isListOpen} />;
});

const styles = StyleSheet.create({
  fill: { flex: 1, pointerEvents: 'box-none' },
  cover: StyleSheet.absoluteFill,
  untouchable: { pointerEvents: 'none' },
});
