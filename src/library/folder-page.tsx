import { useStore } from '@/foundation/store';
import { useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import { Image } from '@/kit/image';
import { buttonStyle, controlSize, font, foregroundStyle, frame, padding } from '@/kit/modifiers';
import { Gap, StoreCanvas } from '@/kit/pages/store-canvas';
import { StoreNotice } from '@/kit/pages/store-notice';
import { HStack } from '@/kit/stacks';
import { Text } from '@/kit/text';
import { Toolbar, ToolbarItem } from '@/kit/toolbar';

import { DoneButton, LayoutButton } from './bar-buttons';
import { folderSymbol, PROJECT_LABEL, projectOf, type LibraryFolder } from './folder';
import { useLibraryHost } from './host';
import { GUTTER } from './layout';
import { libraryLayout } from './layout-pref';
import { ScopeItems } from './scope-items';

const EMPTY_FOLDER = {
  title: 'This folder is empty',
  description: 'Move something here from its ⋯ menu.',
  symbol: 'folder',
};
const EMPTY_PROJECT = {
  title: 'No files in this project yet',
  description: "What its chats make, and what's added to it, is kept here.",
  symbol: 'folder',
};

/** What is in one folder. */
export function FolderPage({ folderId }: { folderId: string | null }) {
  const { folders, picking } = useLibraryHost();
  const layout = useStore(libraryLayout);
  const folder = folders.find(({ id }) => id === folderId);
  const projectId = folder ? projectOf(folder) : null;
  return (
    <Toolbar>
      <StoreCanvas title={folder?.name ?? 'Folder'}>
        {folder && projectId !== null && <ProjectHead folder={folder} projectId={projectId} />}
        <Gap height={12} />
        {folderId === null ? (
          <StoreNotice title="Folder not found" symbol="questionmark.folder" />
        ) : (
          <ScopeItems
            scope={{ folderId }}
            layout={picking ? 'list' : layout}
            empty={projectId === null ? EMPTY_FOLDER : EMPTY_PROJECT}
          />
        )}
      </StoreCanvas>
      <ToolbarItem placement="topBarTrailing">{picking ? <DoneButton /> : <LayoutButton />}</ToolbarItem>
    </Toolbar>
  );
}

const WIDE = frame({ maxWidth: Infinity, alignment: 'leading' });
const HEAD = [WIDE, padding({ horizontal: GUTTER, top: 8 })];
const LABEL = font({ textStyle: 'subheadline', weight: 'medium' });
const SMALL = [buttonStyle('bordered'), controlSize('small')];

function ProjectHead({ folder, projectId }: { folder: LibraryFolder; projectId: string }) {
  const { foreground, foregroundSoft } = useColors();
  const { openProject } = useLibraryHost();
  return (
    <HStack spacing={8} modifiers={HEAD}>
      <Image systemName={folderSymbol(folder)} size={15} color={foreground} />
      <Text modifiers={[LABEL, foregroundStyle(foregroundSoft), WIDE]}>{PROJECT_LABEL}</Text>
      <Button label="Open project" onPress={() => openProject(projectId)} modifiers={SMALL} />
    </HStack>
  );
}
