/*
 * Shows a document as code or as an editable page, in its latest text or in an earlier version.
 * The version that useVersions gives as shown lends its title and content to the heading and to
 * what is read, while the document itself is passed on unchanged. Writing leads back to the latest
 * version. Restoring depends on the words begun at the document's place, which have to be saved
 * before they may be ended.
 */
import { begunWords, endWords } from '@/app-state/begun-words';
import { noteMove } from '@/app-state/place';
import { saveNow } from '@/app-state/save-as-typed';
import { areSaved } from '@/app-state/self-saving';
import { tellFailure } from '@/foundation/tell-failure';
import { describeArtifact, type DocumentArtifact } from '@/message/artifacts';

import { versionOf, versionPlace, withVersion } from '../version-words';
import { CodeDocument } from './code-document';
import { EditableDocument } from './editable-document';
import type { DocumentProps } from './reading';
import { documentPlace } from './saved-document';
import { useVersions } from './use-versions';
import { VersionBar } from './version-bar';
import { versionsMenu } from './versions-menu';

interface Props {
  document: DocumentArtifact;
  threadId: string | null;
  /** The sheet has slid in. */
  landed: boolean;
  onClose: () => void;
}

export function OpenDocument({ document, threadId, landed, onClose }: Props) {
  const versions = useVersions('document', document.id);
  const { at } = documentPlace(document.id, threadId);
  const { shown } = versions;
  const onView = shown ? { ...document, title: shown.title, content: shown.content } : document;
  const { title, detail } = describeArtifact(onView);

  // Unsaved words stop the restore: they are sent off and the person is told, but nothing tries
  // again by itself, so it takes a second press once they are saved.
  const restore = () => {
    if (areSaved(begunWords.get().get(at))) {
      // What was written last gives way, too.
      endWords(at);
      versions.restore();
      return;
    }
    // Nobody who looks at an earlier version can do anything else that would save them.
    saveNow(at);
    tellFailure("Couldn't restore that version", "Your latest changes haven't been saved yet. Try again in a moment.");
  };

  // The document in here stays the latest one even while an earlier version is read. That
  // version's text travels only in reading, which is empty as long as none is shown.
  const props: DocumentProps = {
    document,
    title,
    detail: (shown ? versionPlace(shown.number, versionOf(document)) : withVersion(detail, document)) ?? '',
    menu: versionsMenu(document, versions),
    reading: shown && {
      id: shown.id,
      content: shown.content,
      foot: <VersionBar restoring={versions.restoring} onLatest={versions.showLatest} onRestore={restore} />,
    },
    // An earlier version that was asked for comes too late then, and so does the menu.
    onWrite() {
      noteMove();
      versions.showLatest();
    },
    onClose,
  };
  return document.format === 'code' ? <CodeDocument {...props} /> : <EditableDocument {...props} threadId={threadId} landed={landed} />;
}
