/*
 * Shows a delivered file as a page tile, or as a plain file card when its page is reported as
 * unshown. Until the page is ready the tile already stands under the file's name, but without a
 * menu, a preview or a way to open it. Once there, the page supplies all three, and the viewer
 * beside the tile follows the local open state.
 */
import { useState } from 'react';

import { useRowNear } from '@/foundation/visibility';
import { describeArtifact } from '@/message/artifacts';

import { ARTIFACT_ICONS } from './artifact-icons';
import { htmlMenu } from './documents/artifact-menus';
import { ArtifactTile } from './documents/artifact-tile';
import { fileActions } from './out-of-app';
import { SandboxFileCard, type SandboxFile } from './sandbox-file-card';
import { useDeliveredPage } from './use-delivered-page';
import { PagePreview } from './visuals/page-preview';
import { PageViewer } from './visuals/page-viewer';

/** A page among the files of a reply, with a live preview. One that can't be read is a file like any other. */
export function DeliveredPageTile({ file }: { file: SandboxFile }) {
  const delivered = useDeliveredPage(file, useRowNear());
  const [isOpen, setIsOpen] = useState(false);
  // Must stay below the hooks, which React needs to run in the same order on every render.
  if (delivered.status === 'unshown') return <SandboxFileCard file={file} />;

  const page = delivered.status === 'ready' ? delivered.page : undefined;
  const known = page && describeArtifact(page);
  const open = () => setIsOpen(true);
  // Used twice: the viewer takes these as they are, while the menu needs each fallback renamed to
  // icon.
  const actions = fileActions(file);
  return (
    <>
      <ArtifactTile
        icon={ARTIFACT_ICONS.page}
        title={known?.title ?? file.name}
        detail={known?.detail}
        rolling={false}
        source={null}
        landed={page !== undefined}
        ending="preview"
        under={page && ((_, onReady) => <PagePreview artifact={page} ground="background" onReady={onReady} />)}
        language="html"
        arriving={false}
        onOpen={page && open}
        menu={page && [...htmlMenu(page, open, null), ...actions.map(({ fallback: icon, ...action }) => ({ ...action, icon }))]}
      />
      {page && <PageViewer artifact={page} threadId={null} actions={actions} visible={isOpen} onClose={() => setIsOpen(false)} />}
    </>
  );
}
