import { memo, useState, type ReactNode } from 'react';

import { phaseLabel } from '@/code/step-words/phase-label';
import { stepMark } from '@/code/step-words/step';
import { Collapsible } from '@/controls/collapsible';
import { DisclosureChevron } from '@/controls/step/disclosure-chevron';
import { namesFile } from '@/controls/step/names-file';
import { StepLabel } from '@/controls/step/step-label';
import { STEP_ROW_BLEED } from '@/controls/step/step-line';
import { StepRail } from '@/controls/step/step-rail';
import type { Phase } from '@/message/phases';
import { FaviconStack } from '@/prose/favicon';
import { hostsOf, type StepSources } from '@/prose/sources';

import { EditStep } from './edit-step';
import { sourcesOf, type Source } from './sources-of';
import { showSources } from './sources-viewer';
import { stepDetail } from './step-detail';
import { KindGlyph } from './kind-glyph';
import { StepFrame } from './step-frame';
import { StepTail } from './step-tail';

interface StepRowProps {
  phase: Phase;
  /** In the words and with the figures by which a coding tool tells its steps. */
  told?: boolean;
}

/** One step in a list of steps, with what it has to show. */
export const StepRow = memo(function StepRow({ phase, told = false }: StepRowProps) {
  if (phase.kind === 'document' || phase.kind === 'html') return <EditStep phase={phase} />;
  const sources = sourcesOf(phase);
  if (sources) return <SourcesRow phase={phase} told={told} sources={sources} />;
  const detail = stepDetail(phase);
  if (detail) return <OpenableRow phase={phase} told={told} detail={detail} />;
  return (
    <StepFrame>
      <StepWords phase={phase} told={told} />
    </StepFrame>
  );
});

type RowProps = Required<StepRowProps>;

function StepWords({ phase, told, open = false }: RowProps & { open?: boolean }) {
  return (
    <>
      <KindGlyph mark={stepMark(phase)} open={open} />
      <StepLabel text={phaseLabel(phase, told)} open={open} keepEnd={told && namesFile(phase)} />
      {told && <StepTail phase={phase} />}
    </>
  );
}

const SourcesRow = ({ sources, ...step }: RowProps & { sources: StepSources<Source> }) => (
  <StepFrame label={phaseLabel(step.phase, step.told)} onPress={() => void showSources(sources)}>
    <StepWords {...step} />
    <FaviconStack urls={hostsOf(sources.items)} />
  </StepFrame>
);

function OpenableRow({ detail, ...step }: RowProps & { detail: ReactNode }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <StepFrame label={phaseLabel(step.phase, step.told)} expanded={isOpen} onPress={() => setIsOpen(!isOpen)}>
        <StepWords {...step} open={isOpen} />
        <DisclosureChevron open={isOpen} />
      </StepFrame>
      <Collapsible open={isOpen} bleed={STEP_ROW_BLEED}>
        <StepRail>{detail}</StepRail>
      </Collapsible>
    </>
  );
}
