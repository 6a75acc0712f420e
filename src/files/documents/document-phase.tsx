/*
 * Turns one document step of a reply into a card, or into an unavailable line when the step failed
 * or its document is gone. The document read by the step's id, the pending and live flags, and
 * what held at the first render decide together whether the tile is busy, rolls its text or can be
 * opened.
 */
import { useMemo, useState } from 'react';

import {
  artifactIdToRead,
  describeArtifact,
  documentMaking,
  MAKING,
  makingLine,
  UNAVAILABLE,
  type DocumentArtifact,
} from '@/message/artifacts';
import type { PhaseOf } from '@/message/phases';

import { useOpenArtifact } from '../artifact-host';
import { ARTIFACT_ICONS } from '../artifact-icons';
import { useDocument } from '../made-artifacts';
import { documentPeek } from '../peeks/document-peek';
import { cardLine } from '../version-words';
import { documentMenu } from './artifact-menus';
import { ArtifactTile } from './artifact-tile';
import { ArtifactUnavailable } from './artifact-unavailable';
import { CodeFace } from './code-face';
import { rollerLanguage } from './roller-language';

export const documentPeekOf = ({ format, content }: DocumentArtifact) =>
  format === 'markdown' ? documentPeek(content) : undefined;

interface Props {
  phase: PhaseOf<'document'>;
  /** The reply is arriving. */
  live: boolean;
  /** The card came while the reply did. */
  arriving: boolean;
}

/** The card of a document or code file that a reply writes or changes. */
export function DocumentPhase({ phase, live, arriving }: Props) {
  const idToRead = artifactIdToRead(phase);
  const document = useDocument(idToRead);
  const isEdit = phase.op === 'edit';
  const writing = phase.pending === true && live;
  // Frozen at the first render, as no setter is taken: a card that mounted during the writing
  // still knows so once pending ends.
  const [first] = useState({ writing, isNew: writing && !isEdit });
  const openArtifact = useOpenArtifact();
  const peek = useMemo(() => document && documentPeekOf(document), [document]);

  // Either sign is enough for a failure, and one without words gets the standard ones.
  if (phase.ok === false || phase.error) return <ArtifactUnavailable text={phase.error || UNAVAILABLE.documentFailed} />;
  // Undefined means the document is still being read; another empty value, such as null, counts as
  // gone below.
  const isLoading = idToRead !== undefined && document === undefined;
  if (!document && !writing && !isLoading) return <ArtifactUnavailable text={UNAVAILABLE.documentGone} />;

  const making = documentMaking(phase);
  const known = document ? describeArtifact(document) : undefined;
  // Between the end of the writing and the arrival of the document, a card that saw the writing
  // stays busy. One mounted later doesn't.
  const isBusy = writing || (first.writing && !document);
  const rolling = writing && !isEdit;
  // Until the document is there, the kind being made decides how the tile ends.
  const endsInPeek = document ? document.format === 'markdown' : making === 'document';
  const onOpen = document ? () => openArtifact(document) : undefined;

  return (
    <ArtifactTile
      icon={ARTIFACT_ICONS[known?.kind ?? making]}
      title={known?.title || phase.title?.trim() || 'Untitled'}
      detail={cardLine(phase, document, known?.detail)}
      busyLine={isBusy ? makingLine(making, isEdit && !first.isNew) : undefined}
      scene={isBusy ? MAKING[making].scene : undefined}
      rolling={rolling}
      source={rolling && phase.documentId ? { kind: 'document', id: phase.documentId } : null}
      landed={!!document && !rolling}
      ending={endsInPeek ? 'peek' : 'tile'}
      peek={peek ?? undefined}
      under={document ? (arrives) => <CodeFace document={document} arriving={arrives} /> : undefined}
      language={rollerLanguage({ kind: 'document', title: phase.title, language: document?.language })}
      arriving={arriving}
      onOpen={onOpen}
      menu={document && onOpen ? documentMenu(document, onOpen) : undefined}
    />
  );
}
