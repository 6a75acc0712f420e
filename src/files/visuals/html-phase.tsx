import { useMemo, useState } from 'react';

import { openLink } from '@/foundation/open-link';
import {
  artifactIdToRead,
  describeArtifact,
  makingLine,
  readsLiveData,
  UNAVAILABLE,
  type HtmlArtifact,
} from '@/message/artifacts';
import type { PhaseOf } from '@/message/phases';

import { useOpenArtifact } from '../artifact-host';
import { ARTIFACT_ICONS } from '../artifact-icons';
import { htmlMenu } from '../documents/artifact-menus';
import { ArtifactTile } from '../documents/artifact-tile';
import { ArtifactUnavailable } from '../documents/artifact-unavailable';
import { rollerLanguage } from '../documents/roller-language';
import { useHtmlArtifact } from '../made-artifacts';
import { QuietTile } from '../quiet-tile';
import type { BodySource } from '../roller/use-body-tail';
import { threadOnWeb } from '../thread-on-web';
import { cardLine } from '../version-words';
import { PagePreview } from './page-preview';
import { VisualCard } from './visual-card';

interface Props {
  phase: PhaseOf<'html'>;
  /** The reply is arriving. */
  live: boolean;
  /** The card came while the reply did. */
  arriving: boolean;
  /** Null in a chat that has no thread yet. */
  threadId: string | null;
}

/** The card of a page or a visual that a reply builds. */
export function HtmlPhase({ phase, live, arriving, threadId }: Props) {
  const id = artifactIdToRead(phase);
  const artifact = useHtmlArtifact(id);
  const making = phase.pending === true && live;
  const isNew = phase.op !== 'edit';
  const isInline = (artifact?.kind ?? phase.mode) === 'inline';
  const sourceId = making && isNew ? phase.htmlId : undefined;
  const source = useMemo((): BodySource | null => (sourceId === undefined ? null : { kind: 'html', id: sourceId }), [sourceId]);

  if (phase.ok === false || phase.error) return <ArtifactUnavailable text={phase.error || UNAVAILABLE.htmlFailed} />;
  // Half a component doesn't run, and half a page may end within a script.
  if (phase.cut && isNew) return <ArtifactUnavailable text={UNAVAILABLE.htmlCut} />;
  const isLoading = id !== undefined && artifact === undefined;
  if (!artifact && !making && !isLoading) return <ArtifactUnavailable text={UNAVAILABLE.htmlGone} />;

  if (isInline && isNew) {
    return (
      <VisualCard
        artifact={(!phase.pending && artifact) || undefined}
        making={making}
        title={phase.title}
        heightKey={phase.htmlId}
        threadId={threadId}
        source={source}
        arriving={arriving}
      />
    );
  }
  return <PageTile {...{ phase, making, arriving, threadId }} artifact={artifact ?? undefined} source={source} />;
}

interface TileProps extends Omit<Props, 'live'> {
  artifact?: HtmlArtifact;
  making: boolean;
  source: BodySource | null;
}

function PageTile({ phase, artifact, making, source, arriving, threadId }: TileProps) {
  const isNew = phase.op !== 'edit';
  const [wasMaking] = useState(making);
  const [wasNew] = useState(making && isNew);
  const openArtifact = useOpenArtifact();

  const isRolling = making && isNew;
  const isBusy = making || (wasMaking && !artifact);
  const leaves = artifact !== undefined && readsLiveData(artifact);
  const known = artifact && describeArtifact(artifact);
  const isVisual = phase.mode === 'inline';
  const icon = ARTIFACT_ICONS[known?.kind ?? (isVisual ? 'visual' : 'page')];
  const open = openingOf(artifact, threadId, openArtifact);

  return (
    <ArtifactTile
      icon={icon}
      title={known?.title || phase.title?.trim() || (isVisual ? 'Visual' : 'Page')}
      detail={cardLine(phase, artifact, known?.detail)}
      busyLine={isBusy ? makingLine('app', !isNew && !wasNew) : undefined}
      scene={isBusy ? 'building' : undefined}
      rolling={isRolling}
      source={source}
      landed={artifact !== undefined && !isRolling}
      ending={leaves ? 'tile' : 'preview'}
      under={
        artifact &&
        ((afterRoll, onReady) =>
          leaves ? (
            <QuietTile icon={icon} label={known?.detail ?? ''} arriving={afterRoll} />
          ) : (
            <PagePreview artifact={artifact} ground="background" onReady={onReady} afterCode={afterRoll} />
          ))
      }
      language={rollerLanguage({ kind: 'html', react: artifact?.runtime === 'react' })}
      arriving={arriving}
      onOpen={open}
      menu={artifact && htmlMenu(artifact, open, threadId, leaves ? 'Open on the web' : 'Open')}
    />
  );
}

/** A page that reads live data does so only on the web. */
function openingOf(artifact: HtmlArtifact | undefined, threadId: string | null, show: (page: HtmlArtifact) => void) {
  if (!artifact) return undefined;
  if (!readsLiveData(artifact)) return () => show(artifact);
  return threadId === null ? undefined : () => openLink(threadOnWeb(threadId));
}
