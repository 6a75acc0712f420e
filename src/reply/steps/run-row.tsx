import { useState, type ReactNode } from 'react';

import { phaseLabel } from '@/code/step-words/phase-label';
import { stackKinds, stackLabel } from '@/code/step-words/stack-label';
import { stepMark } from '@/code/step-words/step';
import { PACE_MS, usePaced } from '@/code/step-words/use-paced';
import { Collapsible } from '@/controls/collapsible';
import { DisclosureChevron } from '@/controls/step/disclosure-chevron';
import { namesFile } from '@/controls/step/names-file';
import { STEP_ROW_BLEED, stepLine } from '@/controls/step/step-line';
import { StepRail } from '@/controls/step/step-rail';
import type { Phase } from '@/message/phases';
import { FaviconStack } from '@/prose/favicon';
import { hostsOf } from '@/prose/sources';

import { ActivityGlyph } from './activity-glyph';
import { Appear } from './appear';
import { KindStack, kindStackWidth } from './kind-stack';
import { RunLabel } from './run-label';
import { sourcesOf } from './sources-of';
import { showSources } from './sources-viewer';
import { StackRows } from './stack-rows';
import { stepDetail } from './step-detail';
import { KindGlyph } from './kind-glyph';
import { StepFrame } from './step-frame';
import { hasStepTail, StepTail } from './step-tail';

/** A code session's news come at their own pace. */
const CODE_PACE_MS = 900;
const TRAILING_FADE_MS = 250;

/** Steps that follow each other. */
export interface Run {
  /** Empty while a working reply waits for its first step. */
  phases: readonly Phase[];
  /** The reply is working on it. */
  live: boolean;
  /** The step under way. */
  activity?: Phase;
  /** In the words and with the figures by which a coding tool tells its steps. */
  told?: boolean;
  /** Remembers, for whoever draws the run again, whether it is open. */
  disclosure?: Disclosure;
}

interface Disclosure {
  id: string;
  /** The ids of all runs that are open. */
  expanded: Set<string>;
}

interface RunRowProps extends Run {
  told: boolean;
  arrived: boolean;
  /** The row stands for all steps, and lists them when it is opened. */
  isStacked: boolean;
  /** The step that the row stands for otherwise. None as long as the first is waited for. */
  head?: Phase;
}

/** The row that stands for a run: first what is being done, then what was done, and what there is to see of it. */
export function RunRow({ phases, live, activity, told, disclosure, arrived, isStacked, head }: RunRowProps) {
  const [wasOpen] = useState(() => !live && disclosure !== undefined && disclosure.expanded.has(disclosure.id));
  const [isOpen, setIsOpen] = useState(wasOpen);
  const [openedWith, setOpenedWith] = useState<number | null>(null);

  const [wasLive, setWasLive] = useState(live);
  if (live !== wasLive) {
    setWasLive(live);
    if (!live) setIsOpen(false);
  }

  // A run at rest forgets its line, which would come back when it wakes.
  const paceMs = !activity ? 0 : activity.kind === 'codeAction' ? CODE_PACE_MS : PACE_MS;
  const doing = usePaced(activity ? phaseLabel(activity, told) : '', paceMs);
  const done = () => (isStacked ? stackLabel(phases, told) : head && phaseLabel(head, told));
  const label = live ? doing : (done() ?? '');

  const kinds = isStacked ? stackKinds(phases) : [];
  /** What the row stands for, when that is one finished step. */
  const single = live || isStacked ? undefined : head;
  const sources = single ? sourcesOf(single) : null;
  const tail = told && single && hasStepTail(single) ? single : undefined;
  const body = isStacked ? (
    <StackRows phases={phases} told={told} openedWith={openedWith} />
  ) : (
    single && stepDetail(single)
  );
  const opens = Boolean(body);

  const press = () => {
    if (sources) {
      showSources(sources);
      return;
    }
    if (!isOpen) setOpenedWith(live ? phases.length : null);
    if (disclosure && isStacked && !live) {
      if (isOpen) disclosure.expanded.delete(disclosure.id);
      else disclosure.expanded.add(disclosure.id);
    }
    setIsOpen(!isOpen);
  };

  return (
    <>
      <StepFrame
        label={live && !activity ? 'Waiting for a reply' : label}
        expanded={opens ? isOpen : undefined}
        onPress={opens || sources ? press : undefined}
      >
        <ActivityGlyph
          live={live}
          waiting={live && !activity}
          dotsOnly={told}
          width={isStacked ? kindStackWidth(kinds.length) : undefined}
        >
          {isStacked ? (
            <KindStack kinds={kinds.length > 0 ? kinds : ['thought']} />
          ) : (
            <KindGlyph mark={head ? stepMark(head) : 'thought'} open={isOpen} />
          )}
        </ActivityGlyph>
        <RunLabel
          label={label}
          live={live}
          rolls={live || arrived}
          open={isOpen}
          code={told ? labelMode(tail, single) : undefined}
        />
        {tail && (
          <Trailing fades={arrived} shrinks={tail.kind === 'command'}>
            <StepTail phase={tail} />
          </Trailing>
        )}
        {sources && (
          <Trailing fades={arrived}>
            <FaviconStack urls={hostsOf(sources.items)} />
          </Trailing>
        )}
        {opens && (
          <Trailing fades={arrived}>
            <DisclosureChevron open={isOpen} initiallyOpen={wasOpen} />
          </Trailing>
        )}
      </StepFrame>
      {opens && (
        <Collapsible open={isOpen} bleed={STEP_ROW_BLEED}>
          <StepRail tight={isStacked}>{body}</StepRail>
        </Collapsible>
      )}
    </>
  );
}

function labelMode(tail: Phase | undefined, single: Phase | undefined) {
  if (tail?.kind === 'command') return 'command';
  return single && namesFile(single) ? 'file' : 'step';
}

/** Something at the end of the row. It fades in when the run has come to rest before one's eyes. */
function Trailing({ children, fades, shrinks = false }: { children: ReactNode; fades: boolean; shrinks?: boolean }) {
  if (!fades) return children;
  return (
    <Appear fadeMs={TRAILING_FADE_MS} style={shrinks && stepLine.commandTail}>
      {children}
    </Appear>
  );
}
