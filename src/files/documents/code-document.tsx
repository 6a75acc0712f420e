/*
 * Shows a document in a sheet without editing: SVG goes to the drawing page, everything else to
 * the code page. The text of a given reading wins over the document's own, and the page and the
 * actions share that one value.
 */
import { NativeSheet } from '@/controls/sheet/native-sheet';
import { isSvgArtifact } from '@/message/artifacts';

import { ReadPage } from './read-page';
import { pageIdOf, type DocumentProps } from './reading';
import { SvgPage } from './svg-page';
import { useDocumentActions } from './use-document-actions';

/**
 * Editing is off here, so there is nothing to finish.
 */
const nothing = () => {};

/** A code file or a drawing, which is read only. */
export function CodeDocument({ document, title, detail, menu, reading, onClose }: DocumentProps) {
  const content = reading?.content ?? document.content;
  const actions = useDocumentActions({ title, getText: () => content, editing: false, onDone: nothing });
  const page = { id: pageIdOf(document.id, reading), content, language: document.language, foot: reading?.foot };
  return (
    <NativeSheet title={title} detail={detail} menu={menu} actions={actions} onClose={onClose}>
      {isSvgArtifact(document) ? <SvgPage key={page.id} {...page} title={title} /> : <ReadPage {...page} format="code" />}
    </NativeSheet>
  );
}
