/*
 * Draws the row of a document or page that was made in a thread, following its record live. While
 * the record is undefined the row shows what the list knew and can't be pressed. Once it is null
 * the row draws nothing and reports itself gone. Otherwise the record's own title and kind are
 * shown, and a press opens it by id.
 */
import { useEffect } from 'react';

import { openLink } from '@/foundation/open-link';
import { describeArtifact, readsLiveData } from '@/message/artifacts';

import { ARTIFACT_ICONS } from './artifact-icons';
import { FileRow } from './file-row';
import { useDocument, useHtmlArtifact } from './made-artifacts';
import type { OpenedFile } from './opened-file';
import type { MadeFile } from './thread-files';
import { threadOnWeb } from './thread-on-web';
import { withVersion } from './version-words';

interface Props {
  file: MadeFile;
  threadId: string;
  onOpen: (file: OpenedFile) => void;
  /** Told whether its record is gone. The row then draws nothing. */
  onGone: (id: string, isGone: boolean) => void;
}

/** A document or a page that replies made. */
export const MadeFileRow = (props: Props) =>
  props.file.type === 'document' ? <DocumentRow {...props} /> : <HtmlRow {...props} />;

function DocumentRow({ file, onOpen, onGone }: Props) {
  const document = useDocument(file.id);
  // Stands above the early return, so it also runs for a row that draws nothing. A record that
  // comes back is then reported as no longer gone.
  useEffect(() => onGone(file.id, document === null), [document, file.id, onGone]);
  if (document === null) return null;
  const known = document && describeArtifact(document);
  const kind = known?.kind ?? file.expected;
  const isCode = kind === 'code';
  // The title falls through on an empty string as well as on a missing one, which ?? would not do.
  return (
    <FileRow
      glyph={ARTIFACT_ICONS[kind]}
      name={known?.title || file.title || 'Untitled document'}
      detail={withVersion(isCode ? (known?.detail ?? 'Code file') : undefined, document)}
      middleEllipsis={isCode}
      onPress={document && (() => onOpen({ kind: 'document', id: file.id }))}
    />
  );
}

function HtmlRow({ file, threadId, onOpen, onGone }: Props) {
  const page = useHtmlArtifact(file.id);
  useEffect(() => onGone(file.id, page === null), [file.id, onGone, page]);
  if (page === null) return null;
  const known = page && describeArtifact(page);
  const word = file.expected === 'visual' ? 'Visual' : 'Page';
  // A page that isn't known yet counts as staying in the app, and isn't passed to readsLiveData.
  const leaves = page !== undefined && readsLiveData(page);
  // A page that reads live data opens its whole thread on the web, so only the thread's id is
  // needed there.
  const open = () => {
    if (leaves) openLink(threadOnWeb(threadId));
    else onOpen({ kind: page?.kind === 'inline' ? 'visual' : 'page', id: file.id });
  };
  return (
    <FileRow
      glyph={ARTIFACT_ICONS[known?.kind ?? file.expected]}
      name={known?.title || file.title || word}
      detail={withVersion(known?.detail ?? word, page)}
      leaves={leaves}
      onPress={page && open}
    />
  );
}
