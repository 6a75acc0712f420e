/*
 * Takes a thread id from the route and shows that thread's files in a scrolling sheet. FilesBody
 * turns the state of useThreadFiles into a skeleton, a notice or the list. A row pressed in the
 * list calls open, and the screen then draws the opened file next to the scroll view. Without a
 * thread id a notice stands in and useThreadFiles isn't called.
 */
import { useLocalSearchParams } from 'expo-router';
import { Text, View } from 'react-native';

import { SheetScrollView } from '@/controls/sheet/sheet-scroll';
import { isSignedOutError } from '@/foundation/backend/errors';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { FilesList } from './files-list';
import { FilesNotice, NoFiles } from './files-notice';
import { FilesSkeleton } from './files-skeleton';
import { useOpenedFile, type OpenedFile } from './opened-file';
import { OpenedFileView } from './opened-file-view';
import { useThreadFiles } from './use-thread-files';

const GONE = 'This thread isn’t here anymore.';

/** Everything that one thread holds or made. */
export function FilesScreen() {
  const styles = useStyles();
  const { thread } = useLocalSearchParams<{ thread?: string }>();
  const { opened, open, closeOpened } = useOpenedFile(thread);
  // Both keys force a fresh mount: the body for another thread, the viewer for another opening,
  // even of the same file.
  return (
    <View style={styles.screen}>
      <SheetScrollView contentContainerStyle={styles.content}>
        <Text role="heading" style={styles.title}>
          Files
        </Text>
        {thread ? <FilesBody key={thread} threadId={thread} onOpen={open} /> : <FilesNotice sentence={GONE} />}
      </SheetScrollView>
      {opened && thread && (
        <OpenedFileView key={opened.key} file={opened.file} threadId={thread} onClosed={closeOpened} />
      )}
    </View>
  );
}

function FilesBody({ threadId, onOpen }: { threadId: string; onOpen: (file: OpenedFile) => void }) {
  const files = useThreadFiles(threadId);
  switch (files.state) {
    case 'loading':
      return <FilesSkeleton />;
    case 'error':
      // Every error but a signed-out one reads as a thread that is gone.
      return <FilesNotice sentence={isSignedOutError(files.error) ? 'Sign in to see this thread’s files.' : GONE} />;
    case 'locked':
      return <FilesNotice sentence="This thread is locked." />;
    case 'ready':
      // Covers a thread with nothing listed. When files are listed but all turn out to be gone,
      // FilesList shows the same notice itself.
      if (files.count === 0) return <NoFiles />;
      return <FilesList files={files.files} threadId={threadId} onOpen={onOpen} />;
  }
}

const useStyles = createThemedStyles((colors) => ({
  screen: { flex: 1, backgroundColor: colors.sheet },
  content: { paddingVertical: spacing.lg },
  title: { ...typography.headline, marginBottom: 8, paddingHorizontal: 16, color: colors.foreground },
}));
