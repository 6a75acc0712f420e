import IconFiles from '@tabler/icons-react-native/IconFiles';
import IconFilesFilled from '@tabler/icons-react-native/IconFilesFilled';
import IconMessages from '@tabler/icons-react-native/IconMessages';
import IconMessagesFilled from '@tabler/icons-react-native/IconMessagesFilled';
import IconWriting from '@tabler/icons-react-native/IconWriting';
import IconWritingFilled from '@tabler/icons-react-native/IconWritingFilled';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { WashTabs, type TabOption } from '@/controls/wash-tabs';
import { detent } from '@/foundation/haptics';
import { useLowWindow } from '@/foundation/low-window';
import { useSteadyCallback } from '@/platform/steady-callback';
import { spacing } from '@/foundation/theme/tokens';
import { clipped } from '@/platform/styles';
import type { Folder } from '@/thread-data/folders';
import type { Project } from '@/thread-data/projects';
import type { ThreadSummary } from '@/thread-data/thread-summaries';
import { useFolderList } from '@/thread-data/use-folder-list';

import { useMenuDeps } from '../menu-deps';
import { ThreadFoldersContext, ThreadListContext } from '../thread-list-context';
import { usePrewarmThread } from '../use-prewarm-thread';
import { ProjectChats } from './project-chats';
import { ProjectFiles } from './project-files';
import { ProjectHeader } from './project-header';
import { ProjectInstructions } from './project-instructions';
import { useWritingInstructions } from './writing-instructions';

type Tab = 'chats' | 'files' | 'instructions';

const TABS: readonly TabOption<Tab>[] = [
  {
    value: 'chats',
    label: 'Chats',
    glyph: {
      sf: 'bubble.left.and.bubble.right',
      sfChosen: 'bubble.left.and.bubble.right.fill',
      fallback: IconMessages,
      fallbackChosen: IconMessagesFilled,
    },
  },
  {
    value: 'files',
    label: 'Files',
    glyph: { sf: 'doc.on.doc', sfChosen: 'doc.on.doc.fill', fallback: IconFiles, fallbackChosen: IconFilesFilled },
  },
  {
    value: 'instructions',
    label: 'Instructions',
    glyph: {
      sf: 'list.bullet.rectangle.portrait',
      sfChosen: 'list.bullet.rectangle.portrait.fill',
      fallback: IconWriting,
      fallbackChosen: IconWritingFilled,
    },
  },
];

const NO_FOLDERS: readonly Folder[] = [];

interface Props {
  project: Project;
  /** Room for the composer. */
  bottomInset: number;
  /** From the chat's edges to its column. */
  inset: number;
  onOpenChat: (threadId: string) => void;
  onThreadRemoved: (threadId: string) => void;
  /** The person has agreed to delete the project. */
  onDeleted: () => void;
}

/** The name of a project, and its chats, files or instructions. */
export function ProjectBody({ project, bottomInset, inset, onOpenChat, onThreadRemoved, onDeleted }: Props) {
  const [tab, setTab] = useState<Tab>('chats');
  const isLow = useLowWindow();
  const folders = useFolderList().folders ?? NO_FOLDERS;
  const { deps, element } = useMenuDeps(folders, onThreadRemoved);
  const prewarm = usePrewarmThread();
  const open = useSteadyCallback(({ id }: ThreadSummary) => {
    detent();
    onOpenChat(id);
  });
  const context = useMemo(() => ({ ...deps, open, prewarm }), [deps, open, prewarm]);
  const room = { bottomInset, inset };
  // What is written stays in sight above the keyboard.
  const needsRoom = useWritingInstructions() && isLow;

  return (
    <ThreadListContext value={context}>
      <ThreadFoldersContext value={folders}>
        <View style={[styles.head, { paddingHorizontal: inset + spacing.lg }, needsRoom && styles.away]}>
          <ProjectHeader project={project} deps={deps} onDeleted={onDeleted} />
          <WashTabs value={tab} onChange={setTab} options={TABS} label="Project sections" />
        </View>
        <View style={styles.pane}>
          {tab === 'chats' && <ProjectChats projectId={project.id} {...room} />}
          {tab === 'files' && <ProjectFiles project={project} {...room} />}
          {tab === 'instructions' && <ProjectInstructions project={project} {...room} />}
        </View>
        {element}
      </ThreadFoldersContext>
    </ThreadListContext>
  );
}

const styles = StyleSheet.create({
  head: { gap: spacing.lg, paddingTop: spacing.sm, paddingBottom: spacing.md },
  away: { display: 'none' },
  pane: { flex: 1, ...clipped },
});
