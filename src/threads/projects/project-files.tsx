/*
 * Shows the files of a project as a listing of its folder in the library. The folder must exist
 * before it can be listed, so the outer component waits for its id or offers a retry, and mounts
 * the inner one only when the id is there. The inner one looks at the listing and the uploads
 * together to choose between an inviting card and the list, and passes the library's components
 * their host through a provider. The viewer and the name prompt are drawn after that choice, so
 * they stay when the card gives way to the list.
 */
import { StyleSheet, View } from 'react-native';

import { useNamePrompt } from '@/controls/name-prompt';
import { useStore } from '@/foundation/store';
import { spacing } from '@/foundation/theme/tokens';
import { Host } from '@/kit/host';
import { LazyVStack } from '@/kit/lazy-stack';
import { frame, padding, scrollContentBackground, scrollDismissesKeyboard } from '@/kit/modifiers';
import { ScrollView } from '@/kit/scroll-view';
import { LibraryHostProvider } from '@/library/host';
import { LibraryItems } from '@/library/items/library-items';
import { libraryLayout } from '@/library/layout-pref';
import { StillHead } from '@/library/still-head';
import { useLibraryUploads } from '@/library/uploads';
import { UploadsList } from '@/library/uploads-list';
import { useLibraryHostValue } from '@/library/use-library-host-value';
import { useLibraryItems } from '@/library/use-library-items';
import type { Project } from '@/thread-data/projects';

import { PageMessage } from '../page-message';
import { EmptyCard } from './empty-card';
import { AddFilesButton, LayoutButton } from './file-buttons';
import { ProjectWaits } from './project-waits';
import { useProjectFolder } from './use-project-folder';

const NOT_OPENED = 'Couldn’t open this project’s files';

interface Room {
  /** For the composer. */
  bottomInset: number;
  /** From the chat's edges to its column. */
  inset: number;
}

/** What every chat of a project can read: the project's folder in the library. */
export function ProjectFiles({ project, ...room }: Room & { project: Project }) {
  // Only the ready state carries a folder id. The hooks that need one therefore sit in
  // `FolderFiles`, where they never run without it.
  const folder = useProjectFolder(project);
  switch (folder.state) {
    case 'making':
      return <ProjectWaits notLoaded={NOT_OPENED} />;
    case 'failed':
      return (
        <PageMessage
          fill={false}
          title={NOT_OPENED}
          detail={folder.message}
          action={{ label: 'Try again', onPress: folder.retry }}
        />
      );
    case 'ready':
      return <FolderFiles folderId={folder.folderId} {...room} />;
  }
}

const EMPTY = { title: 'No files yet', symbol: 'folder' };
/**
 * Built once, outside the component, so that each render passes on the same values.
 */
const WIDE = frame({ maxWidth: Infinity, alignment: 'leading' });
const SCROLL = [scrollDismissesKeyboard('interactively'), scrollContentBackground('hidden')];

function FolderFiles({ folderId, bottomInset, inset }: Room & { folderId: string }) {
  const listing = useLibraryItems({ folderId });
  const uploads = useLibraryUploads();
  const layout = useStore(libraryLayout);
  // `ask` goes into the host value below, while `element` must be drawn for the prompt to have a
  // place on the screen.
  const { ask, element } = useNamePrompt();
  const { host, viewer } = useLibraryHostValue({ picking: false, askName: ask });

  // Nothing counts as empty until the listing has answered, so the card doesn't flash up while
  // files load. Zero items with `more` set still show the list, and so does an upload bound for
  // this folder. One bound for another folder makes no difference.
  const isEmpty =
    listing.state === 'ready' &&
    listing.items.length === 0 &&
    !listing.more &&
    !uploads.some((upload) => upload.folderId === folderId);

  return (
    <LibraryHostProvider value={host}>
      {isEmpty ? (
        <View style={{ paddingHorizontal: inset + spacing.lg, paddingTop: spacing.sm }}>
          <EmptyCard
            title="Give this project some files"
            detail="Add documents, pictures or code. Every chat in the project can read them."
          >
            <AddFilesButton folderId={folderId} />
          </EmptyCard>
        </View>
      ) : (
        <>
          <View style={[styles.controls, { paddingHorizontal: inset + spacing.lg }]}>
            <LayoutButton />
            <AddFilesButton folderId={folderId} />
          </View>
          <Host>
            <ScrollView modifiers={SCROLL}>
              <LazyVStack
                alignment="leading"
                spacing={0}
                modifiers={[WIDE, padding({ horizontal: inset, bottom: bottomInset })]}
              >
                <StillHead>
                  <UploadsList folderId={folderId} />
                </StillHead>
                <LibraryItems listing={listing} layout={layout} empty={EMPTY} />
              </LazyVStack>
            </ScrollView>
          </Host>
        </>
      )}
      {viewer}
      {element}
    </LibraryHostProvider>
  );
}

const styles = StyleSheet.create({
  controls: { flexDirection: 'row', justifyContent: 'space-between', paddingBottom: spacing.sm },
});
