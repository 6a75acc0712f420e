/*
 * Draws the row of a step that edited a document or an HTML page, and decides what a press on it
 * does. Each kind looks up its artifact by the id read from the phase and passes a handler to the
 * shared line. Without a handler, the row has only its words to show.
 */
import { Text } from 'react-native';

import { phaseLabel } from '@/code/step-words/phase-label';
import { StepLabel } from '@/controls/step/step-label';
import { STEP_TEXT_SCALE, stepLine } from '@/controls/step/step-line';
import { useStepStyles } from '@/controls/step/step-styles';
import { useOpenArtifact } from '@/files/artifact-host';
import { useDocument, useHtmlArtifact } from '@/files/made-artifacts';
import { threadOnWeb } from '@/files/thread-on-web';
import { counted } from '@/foundation/counted';
import { openLink } from '@/foundation/open-link';
import { artifactIdToRead, readsLiveData } from '@/message/artifacts';
import type { PhaseOf } from '@/message/phases';

import { useEditsThread } from '../latest-edits';
import { KindGlyph } from './kind-glyph';
import { StepFrame } from './step-frame';

type Edit = PhaseOf<'document'> | PhaseOf<'html'>;

/** The row of a step that wrote or changed a document or a page. */
export const EditStep = ({ phase }: { phase: Edit }) =>
  phase.kind === 'html' ? <PageEdit phase={phase} /> : <DocumentEdit phase={phase} />;

/**
 * The lookup may find no document, and then the row gets no handler. Once it finds one, the next
 * render makes the row open it.
 */
function DocumentEdit({ phase }: { phase: PhaseOf<'document'> }) {
  const document = useDocument(artifactIdToRead(phase));
  const openArtifact = useOpenArtifact();
  return <EditLine phase={phase} onPress={document ? () => openArtifact(document) : undefined} />;
}

/** A page that reads live data works only in the browser, where its thread opens. */
function PageEdit({ phase }: { phase: PhaseOf<'html'> }) {
  const page = useHtmlArtifact(artifactIdToRead(phase));
  const threadId = useEditsThread();
  const openArtifact = useOpenArtifact();
  // Stands below the hooks, which have to run whether or not the page was found.
  if (!page) return <EditLine phase={phase} />;
  // Such a page opens its thread on the web instead of the artifact. Without a thread id there is
  // nowhere to go, so the row gets no handler.
  if (readsLiveData(page)) {
    return <EditLine phase={phase} onPress={threadId === null ? undefined : () => openLink(threadOnWeb(threadId))} />;
  }
  return <EditLine phase={phase} onPress={() => openArtifact(page)} />;
}

function EditLine({ phase, onPress }: { phase: Edit; onPress?: () => void }) {
  const styles = useStepStyles();
  const label = phaseLabel(phase);
  // A missing count is taken as zero, and the number of changes is then left out. With 3 edits,
  // the count follows the label and does not shrink, so a long label has to give way.
  const edits = phase.editCount ?? 0;
  return (
    <StepFrame label={label} onPress={onPress}>
      <KindGlyph mark={phase.kind} />
      <StepLabel text={label} />
      {edits > 0 && (
        <Text {...stepLine.piece} maxFontSizeMultiplier={STEP_TEXT_SCALE} style={[styles.label, { flexShrink: 0, opacity: 0.7 }]}>
          {counted(edits, 'change')}
        </Text>
      )}
    </StepFrame>
  );
}
